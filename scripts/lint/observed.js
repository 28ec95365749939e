/** What may change under a page that is drawn already: on a weak signal the tenant's settings come late. */
const watched = {
  AppStore: ['settingIsTrue', 'platformSettings'],
  OfflineStore: ['isOffline', 'isOnline', 'isForcedOffline'],
  FormProgressStore: ['get', 'findAll'],
  DocketProgressStore: ['get', 'findAll'],
}

const isFunction = ({ type }) => /^(Arrow)?Function(Expression|Declaration)$/.test(type)

/** The component that draws with a value. Handlers, and what else runs later, may read what they like. */
function componentAround(node) {
  let inside = node
  while (inside && !isFunction(inside)) inside = inside.parent
  const name = inside?.id?.name ?? inside?.parent.id?.name
  return /^[A-Z]/.test(name) ? inside : undefined
}

/** For the linter. */
export const components = {
  create(context) {
    if (!context.filename.endsWith('.tsx')) return {}
    return {
      MemberExpression(node) {
        if (!watched[node.object.name]?.includes(node.property.name)) return
        const component = componentAround(node)
        if (component && component.parent.callee?.name !== 'observer')
          context.report({ node, message: 'Only an `observer` is drawn anew when this changes' })
      },
    }
  },
}

export default { meta: { name: 'observed' }, rules: { components } }

/** What may change under a page that is drawn already: on a weak signal the tenant's settings come late. */
const watched = {
  AppStore: ['settingIsTrue', 'platformSettings'],
  OfflineStore: ['isOffline', 'isOnline', 'isForcedOffline'],
  FormProgressStore: ['get', 'findAll'],
  DocketProgressStore: ['get', 'findAll'],
}

/** They tell of unsent changes as they are at the moment, but for those that only read what they are given. */
const lookups = '#/offline/queue/lookups'
const plain = ['decodeEntityId', 'getFailedPayloadItem']

const isFunction = ({ type }) => /^(Arrow)?Function(Expression|Declaration)$/.test(type)

/** `items.map((item) => …)` runs at once. */
const isPartOfList = ({ parent }) =>
  parent.type === 'CallExpression' &&
  /^(map|flatMap|filter|find|some|every)$/.test(parent.callee.property?.name)

/** The component that draws with a value. Handlers, and what else runs later, may read what they like. */
function componentAround(node) {
  let inside = node
  while (inside && (!isFunction(inside) || isPartOfList(inside))) inside = inside.parent
  const name = inside?.id?.name ?? inside?.parent.id?.name
  return /^[A-Z]/.test(name) ? inside : undefined
}

/** For the linter. */
export const components = {
  create(context) {
    if (!context.filename.endsWith('.tsx')) return {}
    const looking = new Set()
    return {
      ImportDeclaration(node) {
        if (node.source.value === lookups) for (const { local } of node.specifiers) looking.add(local.name)
      },
      CallExpression(node) {
        if (!looking.has(node.callee.name) || plain.includes(node.callee.name)) return
        const component = componentAround(node)
        if (component && !context.sourceCode.getText(component).includes('useReactiveVar(queueVersion)'))
          context.report({
            node,
            message: 'Drawn anew only with `useReactiveVar(queueVersion)`: see `useOfflineOperationErrors`',
          })
      },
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

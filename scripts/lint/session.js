/**
 * Checks that a function which holds its session, as a parameter or variable named `here`, waits
 * only with `await here(…)`, and that one without it leaves `AppStore` alone after a wait. A stack
 * with an entry for each open function carries both facts while the linter walks the code from top
 * to bottom.
 */
const NAME = 'here'
const isNamed = (node) => node?.type === 'Identifier' && node.name === NAME
const isKept = ({ argument }) => argument.type === 'CallExpression' && isNamed(argument.callee)
const isOfAppStore = ({ type, object }) =>
  type === 'MemberExpression' && object.type === 'Identifier' && object.name === 'AppStore'

/** What a session began must not go on in the next one: see `src/state/session.ts`. For the linter. */
export const steps = {
  create(context) {
    /** The functions around the current place, the innermost last. */
    const functions = []
    const report = (node, message) =>
      context.report({ node, message: `${message}: see src/state/session.ts.` })
    const enter = (node) => void functions.push({ holds: node.params.some(isNamed), hasWaited: false })
    const leave = () => void functions.pop()
    // An outer function's `here` counts too, so a callback within it must also wait with `here`.
    const holds = () => functions.some((one) => one.holds)

    const set = (node) => {
      // A wait in any function around is enough: `runInAction(() => { AppStore.user = user })`
      // after `await ask()` is reported.
      if (functions.some((one) => one.hasWaited) && !holds())
        report(node, 'The session may be another one by now. Wait with `await here(…)`')
    }
    return {
      FunctionDeclaration: enter,
      'FunctionDeclaration:exit': leave,
      FunctionExpression: enter,
      'FunctionExpression:exit': leave,
      ArrowFunctionExpression: enter,
      'ArrowFunctionExpression:exit': leave,
      VariableDeclarator(node) {
        const inner = functions.at(-1)
        if (!inner || !isNamed(node.id)) return
        inner.holds = true
        if (inner.hasWaited) report(node, 'The session is taken before the first step')
      },
      'AwaitExpression:exit'(node) {
        // Marked on leaving the await, so in `await AppStore.setRegion(region)` the call is judged
        // before its own wait counts.
        if (functions.length) functions.at(-1).hasWaited = true
        if (holds() && !isKept(node)) report(node, 'Wait with `await here(…)`')
      },
      AssignmentExpression(node) {
        if (isOfAppStore(node.left)) set(node)
      },
      CallExpression(node) {
        if (isOfAppStore(node.callee) && node.callee.property.name === 'setRegion') set(node)
      },
    }
  },
}

export default { meta: { name: 'session' }, rules: { steps } }

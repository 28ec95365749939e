import type { ComponentClass } from 'react'
import { keepState, keptState } from './keptStates'

/** What says nothing about which screen it is; neither do the stores. */
const ignoredProps = new Set(['children', 'classes', 'theme', 'scrollRef', 'history', 'defaultDate'])
const tells = (name: string) => !ignoredProps.has(name) && !name.endsWith('Store')

/**
 * A class screen that finds its state again when the user comes back to it, and starts afresh after being left
 * by the way back; function screens take `useKeptState`. The class needs a `displayName`: names don't survive the build.
 */
export function persistState<Props extends object, State extends object>(
  Screen: ComponentClass<Props, State> & { displayName: string },
): ComponentClass<Props, State> {
  return class extends Screen {
    static displayName = `persistState-${Screen.displayName}`
    private readonly stateKey: string

    constructor(props: Props) {
      super(props)
      const told = Object.entries(props).filter(([name]) => tells(name))
      this.stateKey = `${Screen.displayName}-${JSON.stringify(Object.fromEntries(told))}`
      this.state = { ...this.state, ...keptState(this.stateKey) }
    }

    componentWillUnmount(): void {
      super.componentWillUnmount?.()
      keepState(this.stateKey, this.state)
    }
  }
}

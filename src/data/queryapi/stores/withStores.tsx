import { observer } from 'mobx-react'
import { useContext, type ComponentType, type FunctionComponent } from 'react'
import type { StoreName, Stores } from './stores'
import { StoresContext } from './StoresContext'

/** `withStores('AppStore', 'RouteStore')(Screen)` hands the screen these stores and lets it follow them. */
export function withStores<Names extends StoreName>(
  ...names: Names[]
): <Props extends Pick<Stores, Names>>(
  Screen: ComponentType<Props>,
) => FunctionComponent<Omit<Props, Names>> {
  return <Props extends Pick<Stores, Names>>(Screen: ComponentType<Props>) => {
    const Observing = observer(Screen) as ComponentType<Props>
    function WithStores(props: Omit<Props, Names>) {
      const stores = useContext(StoresContext)
      if (!stores) throw new Error('There are no stores around this screen')
      const taken = Object.fromEntries(names.map((name) => [name, stores[name]]))
      return <Observing {...({ ...props, ...taken } as unknown as Props)} />
    }
    WithStores.displayName = `withStores(${Screen.displayName ?? Screen.name})`
    return WithStores
  }
}

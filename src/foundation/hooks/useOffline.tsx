import { autorun } from 'mobx'
import { createContext, useContext, useEffect, useMemo, useState, type ReactNode } from 'react'
import { OfflineStore } from '#/offline/OfflineStore'
import { t } from '../texts/translator'
import { useToast } from './useToast'
import { useTurn } from './useTurn'

const OfflineContext = createContext({ offline: false })

/** Tells everything beneath whether the app is offline, by the connection or by the user's choice. */
export function OfflineProvider({ children }: { children?: ReactNode }) {
  const [offline, setOffline] = useState(() => OfflineStore.isOffline)
  useEffect(() => autorun(() => setOffline(OfflineStore.isOffline)), [])
  const value = useMemo(() => ({ offline }), [offline])
  return <OfflineContext value={value}>{children}</OfflineContext>
}

export const useOffline = (): { offline: boolean } => useContext(OfflineContext)

/** Says so, once, each time the app goes offline; at a start when the screen stands. */
export function useGoneOfflineToast(): void {
  const { offline } = useOffline()
  const { info } = useToast()
  const isMyTurn = useTurn()
  useEffect(() => {
    if (offline && isMyTurn) info(t('offline.toast.goneOffline'), { duration: 3000 })
  }, [offline, isMyTurn, info])
}

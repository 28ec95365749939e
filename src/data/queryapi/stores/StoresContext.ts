import { createContext } from 'react'
import type { Stores } from './stores'

/** Filled by the root; a screen gets its stores through `withStores`. */
export const StoresContext = createContext<Stores | null>(null)

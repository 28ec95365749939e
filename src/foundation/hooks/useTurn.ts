import { useEffect, useState } from 'react'
import { nextFrame } from '#/util/nextFrame'

const waiting = new Set<() => void>()
let isRunning = false

async function goOn(): Promise<void> {
  if (isRunning) return
  isRunning = true
  while (waiting.size > 0) {
    await nextFrame()
    const [take] = waiting
    if (take) waiting.delete(take)
    take?.()
  }
  isRunning = false
}

/** False until it is one's turn: what is drawn in turns never holds up a finger, however much comes at once. */
export function useTurn(): boolean {
  const [isMine, setMine] = useState(false)
  useEffect(() => {
    const take = () => setMine(true)
    waiting.add(take)
    void goOn()
    return () => void waiting.delete(take)
  }, [])
  return isMine
}

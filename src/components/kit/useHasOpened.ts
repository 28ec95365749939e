import { useState } from 'react'

/** False until an overlay first opens: the kit would build a closed one too, with all that is in it. */
export function useHasOpened(isOpen: boolean | undefined): boolean {
  const [hasOpened, setHasOpened] = useState(false)
  if (isOpen && !hasOpened) setHasOpened(true)
  return hasOpened
}

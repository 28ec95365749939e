import { useEffect } from 'react'
import { useIsHere } from '#/foundation/hooks'
import { storageService } from '#/offline/storageService'
import { SwipeRow, type SwipeRowProps } from './SwipeRow'
import { wait } from '#/util/wait'

export interface SwipeTutorialProps extends SwipeRowProps {
  /** Names the kind of row; without it there is no hint. */
  tutorialID?: string
}

const SEEN = 'swipe_components_already_seen'
/** As long as the animation. */
const hintDuration = 3800
/** Several kinds may have their hint at the same time: each writes them all. */
const played: Record<string, true> = {}

/** A row to swipe. The first time that its kind is on the screen, the top row shows by itself what is behind it. */
export function SwipeTutorial({ tutorialID, ...row }: SwipeTutorialProps) {
  const isHere = useIsHere()
  useEffect(() => {
    if (tutorialID) void playHint(tutorialID, isHere)
  }, [tutorialID, isHere])
  return <SwipeRow {...row} />
}

async function playHint(id: string, isHere: () => boolean): Promise<void> {
  const readSeen = () => storageService.getItem(SEEN, {})
  // A page that was left meanwhile has no row: it would be another page's that slides aside.
  if ((await readSeen())[id] || !isHere()) return
  const row = document.querySelector('.swipe-row')
  if (!row) return
  const end = () => row.classList.remove('hinting')
  row.classList.add('hinting')
  // Not sooner: the row would slide away under the finger.
  row.addEventListener('click', end, { once: true })
  await wait(hintDuration)
  row.removeEventListener('click', end)
  end()
  played[id] = true
  await storageService.setItem(SEEN, { ...(await readSeen()), ...played })
}

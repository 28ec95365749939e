/*
 * Turns one delete callback into a swipe row with a single translated, lower-case action; all
 * other props, the hint's among them, pass through unchanged.
 */
import { t } from '#/foundation/texts/translator'
import { SwipeTutorial, type SwipeTutorialProps } from './SwipeTutorial'

export interface SwipeToDeleteProps extends Omit<SwipeTutorialProps, 'right'> {
  onDelete: () => void
}

export function SwipeToDelete({ onDelete, ...row }: SwipeToDeleteProps) {
  const action = { text: t('Delete').toLowerCase(), onPress: onDelete, className: 'delete' }
  return <SwipeTutorial {...row} right={[action]} />
}

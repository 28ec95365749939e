/*
 * Shows one docket as a card in a list of its own, with a button that opens its details and, where
 * the caller allows it, one that removes it.
 */
import { Cards } from '#/components/classic/cards/Cards'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { IconButton } from '#/components/classic/IconButton'
import { docketCard, type SubmittedDocket } from '#/dockets/list/docketCard'
import { t } from '#/foundation/texts/translator'
import { usePicturesComing } from '#/state/media'
import { RouteStore } from '#/state/navigation/RouteStore'

interface SelectedDocketRowProps {
  docket: SubmittedDocket
  /** Without it the docket can only be looked at. */
  onDelete?: () => void
}

/** The digital docket that goes with a timesheet. */
export function SelectedDocketRow({ docket, onDelete }: SelectedDocketRowProps) {
  // Holds back only the way to the details; the delete button can still be used meanwhile.
  const isWaiting = usePicturesComing()
  // The actions come after the spread, so they replace any that docketCard may bring along.
  return (
    <Cards
      cards={[
        {
          ...docketCard(docket),
          actions: (
            <>
              <GlobalButton
                buttonText={t('View')}
                variant="ghost"
                isDisabled={isWaiting}
                onClick={() => RouteStore.push('/timesheets/add/docket/:id/details', { id: docket.id })}
              />
              {onDelete && <IconButton name="clear" label={t('Delete')} color="hint" onClick={onDelete} />}
            </>
          ),
        },
      ]}
    />
  )
}

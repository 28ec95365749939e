/*
 * Lists the journal entries of one order and opens a sheet to read one or write a new one. Entries
 * read from the server are merged with those written while this section is mounted, so a new one
 * shows at the top without waiting for another read. One sheet serves both uses: the chosen entry
 * decides whether it holds the read-only view or the form. The parent is told through `onLoaded`
 * when the read is done, because it keeps its sections hidden until then.
 */
import { IonButton, IonContent, IonList, IonSpinner } from '@ionic/react'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { ChevronCardList } from '#/components/kit/ChevronCardList'
import { ItemField } from '#/components/kit/ItemField'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { Sheet, SheetHeader } from '#/components/kit/Sheet'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getJournalList } from '#/data/queryapi/reads'
import type { JournalEntry } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { JournalEntryForm } from '#/order-messages/journals/JournalEntryForm'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { fileNameFromUrl } from '#/state/media'
import { plainBlanks } from '#/util/plainBlanks'
import { useOnceLoaded } from './useOnceLoaded'

interface AllocationJournalsSectionProps {
  orderDbId: number
  onLoaded: () => void
}

/**
 * Stands outside the component, so the same function is handed to `useRecord` on every render. At
 * most 25 entries are asked for.
 */
const readOfOrder = (identifier: EntityId) => getJournalList({ module: 'orders', identifier, limit: 25 })

/** The newest messages of the order, and a sheet to read or write one. */
export function AllocationJournalsSection({ orderDbId, onLoaded }: AllocationJournalsSectionProps) {
  const { offline } = useOffline()
  const found = useRecord(readOfOrder, orderDbId)
  useOnceLoaded(found, onLoaded)
  const [added, setAdded] = useState<readonly JournalEntry[]>([])
  // Entries written here come first, minus those the server's list already holds, so none is drawn
  // twice under the same key. With 9 added and 8, 7 found the list is 9, 8, 7; should a later read
  // bring 9, 8, 7, the added 9 is dropped and the list stays the same. Until something is found,
  // only the added ones count.
  const entries = [...added.filter(({ id }) => !found?.some((one) => one.id === id)), ...(found ?? [])]
  const [isOpen, setOpen] = useState(false)
  const [selected, setSelected] = useState<JournalEntry | null>(null)

  // Leaves `selected` as it is, so the sheet keeps its content while it closes and doesn't switch
  // to the form.
  const close = () => setOpen(false)
  // Null stands for a new entry and brings up the form. Only the reading of an existing entry is
  // tracked as a view.
  const open = (entry: JournalEntry | null) => {
    setSelected(entry)
    setOpen(true)
    if (entry) LegacyAnalytics.track('Allocations', 'Journals', 'Viewed')
  }
  // Called by the form with the entry it has submitted. The entry goes to the front, which keeps
  // several new ones newest first.
  const add = (entry: JournalEntry) => {
    setAdded((before) => [entry, ...before])
    PagedStore.orderJournals.flushCache()
    LegacyAnalytics.track('Allocations', 'Journals', 'Created', { hasAttachment: !!entry.attachment })
  }
  return (
    <>
      {entries.length > 0 && <SectionHeader text={t('journals.title')} />}
      {entries.map((entry) => {
        const rows = (
          <>
            <ItemField readonly noWrap label={t('journals.title.comment')} value={entry.comment} />
            <ItemField readonly noLine label={t('CreatedBy')} value={entry.actionedBy} />
          </>
        )
        // Offline the rows can't be tapped and the add button is gone, so the sheet can't be
        // opened from here. A sheet that is already open is not closed by losing the connection.
        return offline ? (
          <IonList key={entry.id} className="card-list assignment-card">
            {rows}
          </IonList>
        ) : (
          <ChevronCardList key={entry.id} className="assignment-card" onClick={() => open(entry)}>
            {rows}
          </ChevronCardList>
        )
      })}
      {!offline && (
        <div className="buttons-floating assignment-add">
          <IonButton fill="outline" className="rounded" onClick={() => open(null)}>
            {`+ ${t('journals.addEntry')}`}
          </IonButton>
        </div>
      )}
      <Sheet isOpen={isOpen} onClose={close}>
        {selected ? (
          <JournalEntryView journal={selected} onClose={close} />
        ) : (
          <JournalEntryForm identifier={orderDbId} onJournalSubmit={add} onClose={close} />
        )}
      </Sheet>
    </>
  )
}

function JournalEntryView({ journal, onClose }: { journal: JournalEntry; onClose: () => void }) {
  // The attachment has a sheet of its own over this one, so closing it leads back to the entry and
  // not to the list.
  const [isViewing, setViewing] = useState(false)
  const { comment, attachment, dateAdded, actionedBy } = journal
  // `dateAdded` counts seconds since the epoch; `fromMillis` would be the wrong reader for it. The
  // result follows the locale and time zone of the device.
  const date = DateTime.fromSeconds(Number(dateAdded)).toLocaleString(DateTime.DATETIME_MED)
  const stopViewing = () => setViewing(false)
  return (
    <>
      <SheetHeader title={t('allocations.detail.journals.viewJournal')} onBack={onClose} />
      <IonContent className="ion-padding">
        <SectionHeader text={t('journals.title.comment')} />
        <div className="box assignment-comment">{comment}</div>
        {attachment && (
          <ItemSelectField
            singleItem
            label={t('Attachment')}
            value={fileNameFromUrl(attachment)}
            onClick={() => setViewing(true)}
          />
        )}
        <div className="caption list-caption">{`${t('journal.submitted')}: ${plainBlanks(date)}`}</div>
        <div className="caption list-caption">{t('journal.by', actionedBy ?? '')}</div>
      </IonContent>
      <Sheet isOpen={isViewing} onClose={stopViewing}>
        <SheetHeader title={t('Attachment')} onBack={stopViewing} />
        <IonContent className="ion-padding">
          {attachment && <AttachmentPreview url={attachment} />}
        </IonContent>
      </Sheet>
    </>
  )
}

function AttachmentPreview({ url }: { url: string }) {
  // The image is in the page from the start, since it has to be there to load, but stays fully
  // transparent beside the spinner until `onLoad` fires.
  const [isLoaded, setLoaded] = useState(false)
  return (
    <>
      <SectionHeader text={fileNameFromUrl(url)} />
      {!isLoaded && <IonSpinner name="dots" color="secondary" className="assignment-loading" />}
      <img
        src={url}
        alt={fileNameFromUrl(url)}
        className="assignment-fade"
        style={{ opacity: isLoaded ? 1 : 0 }}
        onLoad={() => setLoaded(true)}
      />
    </>
  )
}

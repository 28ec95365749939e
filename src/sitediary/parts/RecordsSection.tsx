import { useState, type ReactNode } from 'react'
import { t } from '#/foundation/texts/translator'
import { AddSectionButton } from './AddSectionButton'
import { SectionAccordion } from './SectionAccordion'

interface SheetOf<Item> {
  isOpen: boolean
  onClose: () => void
  /** Absent for a new one. */
  record: Item | undefined
}

interface RecordsSectionProps<Item> {
  title: string
  /** On the button that stands here as long as there is none. */
  addText: string
  records: readonly Item[]
  renderRecord: (record: Item, open: () => void) => ReactNode
  /** In which one is added or changed. */
  renderSheet: (sheet: SheetOf<Item>) => ReactNode
  onOpen?: () => void
}

/** A section of the diary that lists records of one kind. */
export function RecordsSection<Item extends { id: string }>(props: RecordsSectionProps<Item>) {
  const { title, addText, records, renderRecord, renderSheet, onOpen } = props
  const [isOpen, setOpen] = useState(false)
  const [record, setRecord] = useState<Item>()
  const open = (next?: Item) => {
    onOpen?.()
    setRecord(next)
    setOpen(true)
  }
  return (
    <>
      {records.length === 0 ? (
        <AddSectionButton text={addText} onClick={() => open()} />
      ) : (
        <SectionAccordion title={title} action={{ text: t('Add'), onClick: () => open() }}>
          {records.map((each) => renderRecord(each, () => open(each)))}
        </SectionAccordion>
      )}
      {renderSheet({ isOpen, onClose: () => setOpen(false), record })}
    </>
  )
}

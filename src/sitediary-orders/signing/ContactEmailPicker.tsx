import { GlobalButton } from '#/components/classic/GlobalButton'
import { InputFrame } from '#/components/classic/inputs/InputFrame'
import { SelectAllList } from '#/components/classic/inputs/SelectAllList'
import { SlideUpModalInput } from '#/components/classic/inputs/SlideUpModalInput'
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import type { DiaryOrder } from '../models/diaryRecords'

interface ContactEmailPickerProps {
  contacts: DiaryOrder['contacts']
  /** E-mail addresses. */
  selected: readonly string[]
  onChange: (emails: string[]) => void
}

/** Who of the order's contacts gets the signed diary. */
export function ContactEmailPicker({ contacts, selected, onChange }: ContactEmailPickerProps) {
  const items: SelectableItem[] = contacts.flatMap(({ first_name, last_name, email }) =>
    email
      ? [{ value: email, primary: `${[first_name, last_name].filter(Boolean).join(' ')} - ${email}` }]
      : [],
  )
  const chosen = items.filter(({ value }) => selected.includes(String(value)))
  return (
    <SlideUpModalInput<never>
      onChange={() => {}}
      component={() => (
        <SelectAllList
          items={items}
          selected={chosen}
          onChange={(all) => onChange(all.map(({ value }) => String(value)))}
        />
      )}
      footerButtons={({ onCancel }) => (
        <GlobalButton buttonText={t('Ok')} variant="ghost" color="secondary" fullWidth onClick={onCancel} />
      )}
    >
      <InputFrame label="siteDiary.emailTo" controlIcon="dropDown" placeholder={t('contact.select')} isPicker>
        {chosen[0] && (
          <Typography noWrap>
            {String(chosen[0].primary)}
            {chosen.length > 1 && ` +${chosen.length - 1} ${t('Items')}`}
          </Typography>
        )}
      </InputFrame>
    </SlideUpModalInput>
  )
}

import { tss } from '#/foundation/theme'
import { t } from '#/foundation/texts/translator'
import { formatWeekdayDate, isoDatePart } from '#/util/dates'
import { CancelButton } from '../../CancelButton'
import { IconButton } from '../../IconButton'
import { Typography } from '../../Typography'
import { InputFrame, type InputFrameOptions } from '../InputFrame'
import { SlideUpModalInput } from '../SlideUpModalInput'
import type { DayDots } from './CalendarMonth'
import { DatePickerPanel } from './DatePickerPanel'

export interface DatePickerInputProps extends Pick<
  InputFrameOptions,
  'name' | 'label' | 'helperText' | 'errorMessage' | 'isDisabled' | 'onClear'
> {
  /** "YYYY-MM-DD" */
  date?: string | null
  onDateChange: (date: string) => void
  /** "ghost" stands in a toolbar: without label and icon, with arrows. */
  inputVariant?: InputFrameOptions['variant']
  onPrevious?: () => void
  onNext?: () => void
  /** Writes the shown date in another way. */
  dateDisplay?: (date: string) => string
  indicators?: DayDots
  yearRange?: readonly [first: number, last: number]
  /** "YYYY-MM-DD" */
  lastDay?: string
}

export function DatePickerInput(props: DatePickerInputProps) {
  const {
    date,
    onDateChange,
    inputVariant,
    onPrevious,
    onNext,
    isDisabled,
    onClear,
    indicators,
    lastDay,
    ...frame
  } = props
  const { dateDisplay = formatWeekdayDate, yearRange = [1950, 2050], ...frameTexts } = frame
  const isGhost = inputVariant === 'ghost'
  const { classes } = useStyles()
  const arrow = (name: 'goBack' | 'goForward', onClick: (() => void) | undefined) =>
    isGhost && onClick && <IconButton name={name} color="hint" isDisabled={isDisabled} onClick={onClick} />

  return (
    <div className={classes.row}>
      <div className={classes.input}>
        <SlideUpModalInput<string>
          onChange={(chosen) => chosen && onDateChange(chosen)}
          closeOnComponentValueChange
          onInputClear={onClear}
          component={({ onChange }) => (
            <DatePickerPanel
              date={date ? isoDatePart(date) : undefined}
              {...{ onChange, indicators, yearRange, lastDay }}
            />
          )}
          footerButtons={({ onCancel }) => <CancelButton fullWidth onClick={onCancel} />}
        >
          <InputFrame
            label={isGhost ? undefined : 'Date'}
            {...frameTexts}
            placeholder={t('picker.noDate')}
            leadIcon="dateRange"
            controlIcon={isGhost ? undefined : 'dropDown'}
            variant={inputVariant}
            isDisabled={isDisabled}
          >
            {date && <Typography noWrap>{dateDisplay(date)}</Typography>}
          </InputFrame>
        </SlideUpModalInput>
      </div>
      {arrow('goBack', onPrevious)}
      {arrow('goForward', onNext)}
    </div>
  )
}

const useStyles = tss.withName('DatePickerInput').create(() => ({
  row: { display: 'flex', alignItems: 'center' },
  input: { flex: 1, minWidth: 0 },
}))

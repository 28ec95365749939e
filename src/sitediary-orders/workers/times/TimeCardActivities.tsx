import { useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { InputFrame } from '#/components/classic/inputs/InputFrame'
import { Typography } from '#/components/classic/Typography'
import { ActivityPicker } from '#/components/kit/ActivityPicker'
import { Sheet } from '#/components/kit/Sheet'
import { SwipeToDelete } from '#/components/kit/swipe/SwipeToDelete'
import { t } from '#/foundation/texts/translator'
import { placeEnd, type ClockSpan } from '#/util/typedTimes'
import {
  isBreakEntry,
  toDiaryActivityEntry,
  toFormActivityEntry,
  type FormActivityEntry,
} from '../../models/activityEntries'
import { getDefaultBreakMinutes } from '../../models/breakOptions'
import { MINUTES_PER_HOUR } from '../../models/diaryTime'
import { SiteDiaryStore, toDiaryActivity } from '../../models/SiteDiaryStore'
import type { DiaryActivity, DiaryActivityEntry, TimeBlock } from '../../models/TimeBlock'
import { SpanInputs } from './SpanInputs'

interface TimeCardActivitiesProps {
  block: TimeBlock
  schedule: ClockSpan
  /** The minutes of break count as long as no break is timed. */
  onChange: (entries: readonly DiaryActivityEntry[], untimedBreak?: number) => void
}

/** What a worker did, and when; breaks are among it. */
export function TimeCardActivities({ block, schedule, onChange }: TimeCardActivitiesProps) {
  const { day, breakActivity } = SiteDiaryStore
  const entries = (block.activities ?? []).map((entry) => toFormActivityEntry(entry, day.date))
  /** For which entry an activity is being chosen; for a new one it is the place after the last. */
  const [chosenFor, setChosenFor] = useState<number | null>(null)
  const isBreak = (entry: FormActivityEntry) => isBreakEntry(entry, day)

  const toDiary = (changed: readonly FormActivityEntry[]) =>
    changed.map((entry) => toDiaryActivityEntry(entry, day.date))
  const add = (activity: DiaryActivity) => {
    const start = entries.length > 0 ? Math.max(...entries.map(({ end }) => end)) : block.time.start
    onChange(toDiary([...entries, { start, end: start + MINUTES_PER_HOUR, activity }]))
  }
  const remove = (at: number) => {
    const others = entries.toSpliced(at, 1)
    const wasLastBreak = isBreak(entries[at]!) && !others.some(isBreak)
    onChange(toDiary(others), wasLastBreak ? getDefaultBreakMinutes() : undefined)
  }
  const choose = (activity: DiaryActivity) => {
    const entry = entries[chosenFor!]
    if (entry) onChange(toDiary(entries.with(chosenFor!, { ...entry, activity })))
    else add(activity)
    setChosenFor(null)
  }
  return (
    <>
      {entries.map((entry, at) => (
        <TimeCardActivityRow
          // An entry has nothing else that tells it from its neighbours while it is changed.
          key={at}
          entry={entry}
          isBreak={isBreak(entry)}
          near={[schedule, ...entries.toSpliced(at, 1)]}
          onChange={(changed) => onChange(toDiary(entries.with(at, changed)))}
          onChoose={() => setChosenFor(at)}
          onDelete={entries.length > 1 ? () => remove(at) : undefined}
        />
      ))}
      <div className="time-card-buttons">
        <GlobalButton
          buttonText={t('siteDiary.addActivity')}
          variant="ghost"
          onClick={() => setChosenFor(entries.length)}
        />
        {breakActivity && (
          <GlobalButton
            buttonText={t('siteDiary.addBreak')}
            variant="ghost"
            onClick={() => add(breakActivity)}
          />
        )}
      </div>
      <TimeCardActivityPicker
        isOpen={chosenFor !== null}
        chosen={entries[chosenFor ?? -1]?.activity}
        onSelect={choose}
        onClose={() => setChosenFor(null)}
      />
    </>
  )
}

interface TimeCardActivityRowProps {
  entry: FormActivityEntry
  isBreak: boolean
  /** What was planned, and what else was done: they say on which day a time after midnight lies. */
  near: readonly ClockSpan[]
  onChange: (entry: FormActivityEntry) => void
  onChoose: () => void
  /** Absent of the only one. */
  onDelete?: () => void
}

function TimeCardActivityRow(props: TimeCardActivityRowProps) {
  const { entry, isBreak, near, onChange, onChoose, onDelete } = props
  const change = (field: keyof ClockSpan, minutes: number) => {
    const changed = { ...entry, [field]: minutes }
    // The end follows.
    onChange({ ...changed, end: placeEnd(changed.end, changed.start) })
  }
  return (
    <SwipeToDelete autoClose disabled={!onDelete} onDelete={() => onDelete?.()}>
      <div className="time-card-activity">
        {isBreak ? (
          <Typography>{t('Break')}</Typography>
        ) : (
          <InputFrame
            isPicker
            label="Activity"
            controlIcon="dropDown"
            onFocusChange={(isFocused) => isFocused && onChoose()}
          >
            <Typography noWrap>{entry.activity.name}</Typography>
          </InputFrame>
        )}
        <SpanInputs label="StartTime" time={entry} near={near} onChange={change} />
      </div>
    </SwipeToDelete>
  )
}

interface TimeCardActivityPickerProps {
  isOpen: boolean
  chosen?: DiaryActivity
  onSelect: (activity: DiaryActivity) => void
  onClose: () => void
}

const TimeCardActivityPicker = ({ isOpen, chosen, onSelect, onClose }: TimeCardActivityPickerProps) => (
  <Sheet isOpen={isOpen} onClose={onClose}>
    <ActivityPicker
      viewContext="modal"
      selectedActivityIdOrDbId={chosen?.id}
      onBack={onClose}
      onSelect={(activity) => onSelect(toDiaryActivity(activity))}
    />
  </Sheet>
)

import { observer } from 'mobx-react-lite'
import { AvatarStack } from '#/components/classic/AvatarStack'
import { ListCard } from '#/components/classic/cards/ListCard'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Icon } from '#/components/classic/Icon'
import { Typography } from '#/components/classic/Typography'
import type { FormResult } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { isMe } from '#/state/isMe'
import { makeFormattedDate } from '#/util/dates'
import { readableOn } from '#/util/readableOn'
import { isOwnFormResult } from '../../operations/formResults'
import './forms.css'

export interface ResultActions {
  onClick: (formResult: FormResult) => void
  onDelete?: (formResult: FormResult) => void
}

/** One form result: for which task, by whom, and how far it has come. */
export const LegacyFormResultCard = observer(function LegacyFormResultCard({
  formResult,
  onClick,
  onDelete,
}: ResultActions & { formResult: FormResult }) {
  const { id, form, asset } = formResult
  const { isOffline } = OfflineStore
  return (
    <ListCard onClick={() => onClick(formResult)}>
      <>
        {!isOffline && <TaskBanner formResult={formResult} />}
        <div className="form-result-title">
          <Typography>{form.title}</Typography>
          {!isOffline &&
            (form.is_shareable ? (
              <Icon name="people" color="hint" />
            ) : (
              <Typography color="hint">{`#${id}`}</Typography>
            ))}
        </div>
        <Byline formResult={formResult} />
        {!isOffline && asset && (
          <Part>
            {t('Asset')} <b>{asset.label}</b> {asset.description}
          </Part>
        )}
        {!isOffline && <LockNotice formResult={formResult} />}
        <hr className="list-card-divider" />
        <StatusRow formResult={formResult} onDelete={onDelete && (() => onDelete(formResult))} />
      </>
    </ListCard>
  )
})

type Its = { formResult: FormResult }
type Person = { id: number; full_name?: string | null }

const nameOf = (person: Person) => (isMe(person) ? t('Me') : person.full_name)

const Part = ({ children }: { children: React.ReactNode }) => (
  <>
    <hr className="list-card-divider" />
    <Typography size="medium">{children}</Typography>
  </>
)

function TaskBanner({ formResult }: Its) {
  const task = formResult.allocation?.order_task
  if (!task) return null
  const isOwn = isOwnFormResult(formResult)
  return (
    <div className={isOwn ? 'form-result-task own' : 'form-result-task'}>
      <Icon name="externalLink" size="medium" />
      <span>
        <b>{`${t('Task')} ${task.task.name}`}</b> {task.description}
      </span>
      {isOwn && <span>{`${t('EditedBy')} ${t('Me')}`}</span>}
    </div>
  )
}

function Byline({ formResult }: Its) {
  const { created_by, created_time, modified_by, modified_time, in_progress } = formResult
  const line = (words: string, person: Person, time: string | null | undefined) => (
    <Typography size="medium" color="hint" noPadding>
      {words} <b>{nameOf(person)}</b>
      {` - ${makeFormattedDate(time, 'timeZone').as('longStringDateTime')}`}
    </Typography>
  )
  return (
    <>
      {created_by && line(t('CreatedBy'), created_by, created_time)}
      {modified_by &&
        line(`${t(in_progress ? 'LastEdited' : 'Submitted')} ${t('By')}`, modified_by, modified_time)}
    </>
  )
}

function LockNotice({ formResult: { is_locked, lock } }: Its) {
  const holder = lock?.lockedBy
  if (!is_locked || !holder || isMe(holder)) return null
  return (
    <Part>
      <Icon name="lock" size="medium" color="warning" /> {holder.type?.label} <b>{holder.full_name}</b>{' '}
      {t('forms.banner.lockWarning')}
    </Part>
  )
}

/** The last one first, each once. */
const contributors = ({ created_by, modified_by, past_versions }: FormResult) => {
  const people =
    past_versions.length > 0
      ? [modified_by, ...past_versions.map((version) => version.created_by)]
      : [created_by]
  return [...new Set(people.flatMap((person) => person?.full_name ?? []))]
}

const StatusRow = observer(function StatusRow({ formResult, onDelete }: Its & { onDelete?: () => void }) {
  const { in_progress, status, form, created_by } = formResult
  const text = in_progress ? t('forms.inProgress') : status?.label
  const isShared = !OfflineStore.isOffline && form.is_shareable && created_by
  return (
    <div className="form-result-status">
      {text && (
        <span
          className="form-result-badge"
          style={readableOn(in_progress ? '#007AF5' : (status?.color ?? '#FFFFFF'))}
        >
          {text}
        </span>
      )}
      {isShared ? (
        <AvatarStack avatars={contributors(formResult).map((name) => ({ text: name }))} />
      ) : (
        onDelete && <GlobalButton buttonText={t('Delete')} variant="ghost" onClick={onDelete} />
      )}
    </div>
  )
})

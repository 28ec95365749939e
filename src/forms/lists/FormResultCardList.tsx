/*
 * Turns form results into cards for a grouped list. The list's own props go straight to
 * GroupedCardList, while the rest, gathered as the look, decides in toCard which rows, actions and
 * tap target a card gets. History, lock warning and the right to delete are derived from the
 * people on the result, compared with the signed-in user.
 */
import { observer } from 'mobx-react-lite'
import type { CardItem } from '#/components/classic/cards/CardItem'
import { GroupedCardList, type GroupedCardListProps } from '#/components/classic/cards/GroupedCardList'
import { Icon } from '#/components/classic/Icon'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import type { FormResult } from '#/data/queryapi/records'
import { formStatusLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { isMe } from '#/state/isMe'
import { makeFormattedDate } from '#/util/dates'
import { subjectRows } from './subjectRows'
import './FormResultCardList.css'

interface FormResultCardListProps extends Pick<
  GroupedCardListProps,
  'isLoading' | 'canLoadMore' | 'onLoadMore'
> {
  formResults: readonly FormResult[]
  /** Where they come from, when they are not the user's own. */
  type?: 'asset' | 'team'
  showSubmitter?: boolean
  /**
   * Without it the cards have no actions at all.
   */
  onDelete?: (formResult: FormResult) => void
  /** Else a tap opens the result to be read. */
  onClick?: (formResult: FormResult) => void
}

/** Cards of form results, wherever they are listed. */
export const FormResultCardList = observer(function FormResultCardList({
  formResults,
  isLoading,
  canLoadMore,
  onLoadMore,
  ...look
}: FormResultCardListProps) {
  // A list that cannot load more is given one page as its limit; with onLoadMore there is no
  // limit.
  return (
    <GroupedCardList
      cards={formResults.map((formResult) => toCard(formResult, look))}
      loadingIcon="form"
      limit={onLoadMore ? undefined : queryApiPageSize}
      {...{ isLoading, canLoadMore, onLoadMore }}
    />
  )
})

type Look = Pick<FormResultCardListProps, 'type' | 'showSubmitter' | 'onDelete' | 'onClick'>
type Person = { id: number; full_name?: string | null } | null | undefined

/**
 * A missing person does not count as another, so a result without modified_by can still be
 * deleted.
 */
const isOther = (person: Person) => !!person && !isMe(person)

/**
 * A type leaves out the subject rows and is passed on in the route when a tap opens the result.
 */
function toCard(formResult: FormResult, { type, showSubmitter, onDelete, onClick }: Look): CardItem {
  const { id, form, status, created_by, modified_by, past_versions, in_progress } = formResult
  const wasEditedByOthers =
    isOther(modified_by) || past_versions.some((version) => isOther(version.created_by))
  const submitter = { text: t('forms.submittedBy'), secondaryText: created_by?.full_name }
  return {
    key: String(id),
    title: form.title,
    subheader: history(formResult),
    statusText: status && formStatusLabel({ name: status.name, label: status.label ?? '' }),
    statusColor: status?.color ?? undefined,
    rows: [...(showSubmitter ? [submitter] : []), ...(type ? [] : subjectRows(formResult))],
    topRightText: (
      <span className="form-result-id">
        {FeatureFlags.formsEnableCollaboration.isEnabled() && form.is_shareable && (
          <Icon name="people" size="medium" />
        )}
        #{id}
      </span>
    ),
    bottomLeftText: in_progress && <span className="form-in-progress">{t('forms.inProgress')}</span>,
    additionalInformation: lockWarning(formResult),
    actions: onDelete && [
      {
        label: 'Delete',
        onClick: () => onDelete(formResult),
        isDisabled: form.is_shareable && wasEditedByOthers,
      },
    ],
    onClick: onClick
      ? () => onClick(formResult)
      : { location: '/formresult/:id/:type?', params: { id, type } },
  }
}

/**
 * A missing name is filtered out together with its dash. With a name it reads "Mia Torres - May 7,
 * 2024, 9:00 am (Created)".
 */
const deed = (person: Person, time: string | null | undefined, word: string) =>
  [person?.full_name, `${makeFormattedDate(time, 'timeZone').as('longStringDateTime')} (${t(word)})`]
    .filter(Boolean)
    .join(' - ')

function history(formResult: FormResult): string {
  const { form, created_by, created_time, past_versions } = formResult
  const created = deed(created_by, created_time, 'Created')
  // A second deed is told only for a shareable form that has at least one past version.
  if (!form.is_shareable || past_versions.length === 0) return created
  const { modified_by, modified_time, in_progress } = formResult
  // The last change counts as an edit while the result is in progress, and as the submission
  // afterwards.
  return `${created} | ${deed(modified_by, modified_time, in_progress ? 'LastEdited' : 'Submitted')}`
}

function lockWarning({ lock, is_locked }: FormResult): CardItem['additionalInformation'] {
  const holder = lock?.lockedBy
  // The user's own lock gives no warning, nor does a lock record that is_locked does not confirm.
  if (!is_locked || !holder || !isOther(holder)) return null
  return {
    icon: { name: 'lock', color: 'warning' },
    text: t('forms.lockWarningInformationFormModuleCard', holder.type?.label ?? '', holder.full_name ?? ''),
  }
}

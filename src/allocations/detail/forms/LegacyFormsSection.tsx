/*
 * Switches between the lists of an allocation's forms with one tab bar. The selected tab lives in
 * kept state, and the bar writes to it through `change`. Begun forms come from the device while
 * offline and from `InProgressFormsTab` otherwise, so the same tab can change its content when the
 * connection does.
 */
import { observer } from 'mobx-react-lite'
import { TabBar } from '#/components/classic/TabBar'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import type { InCrewMode } from '../InCrewMode'
import { CompletedFormsTab } from './CompletedFormsTab'
import { InProgressFormsTab } from './InProgressFormsTab'
import { LegacyFormListTab } from './LegacyFormListTab'
import { SavedFormsTab } from './SavedFormsTab'

type Tab = 'forms' | 'saved' | 'completed'

/** The forms of a shift: to be filled in, begun and handed in. */
export const LegacyFormsSection = observer(function LegacyFormsSection(its: InCrewMode) {
  const { allocation, isCrewAllocation } = its
  // The key holds the allocation's id, so a tab chosen for one allocation does not open in
  // another.
  const [{ tab }, change] = useKeptState<{ tab: Tab }>(`forms of allocation ${allocation.id}`, {
    tab: 'forms',
  })
  // `as const` keeps 'saved' a literal that fits `Tab`. A crew member's allocation leaves this tab
  // out.
  const begun = { value: 'saved' as const, label: t('forms.inProgressForms') }
  return (
    <>
      <TabBar<Tab>
        tabs={[
          { value: 'forms', label: t('Forms') },
          ...(isCrewAllocation ? [] : [begun]),
          { value: 'completed', label: t('forms.completedForms') },
        ]}
        selected={tab}
        onChange={(next) => change({ tab: next })}
        fullWidth
      />
      {tab === 'forms' && <LegacyFormListTab {...its} />}
      {tab === 'saved' &&
        (OfflineStore.isOffline ? (
          <SavedFormsTab allocation={allocation} />
        ) : (
          <InProgressFormsTab allocation={allocation} />
        ))}
      {tab === 'completed' && <CompletedFormsTab {...its} />}
    </>
  )
})

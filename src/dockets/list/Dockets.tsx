/*
 * Lays out three tabs: templates to begin a docket from, the drafts kept on the device, and the
 * submitted dockets. The route match goes to the tabbed screen, while the filter of the submitted
 * ones is kept here in its raw form. Those raw values go to the filter panel unchanged and are
 * converted only for the query. Being an observer, the screen draws itself again when the
 * connection state it reads changes, which hides or shows the capture row and the filters.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { FilterValues } from '#/components/classic/filterFields'
import { foundText } from '#/components/classic/lists/foundText'
import { TabbedScreen } from '#/components/classic/TabbedScreen'
import { getDigitalDocketTemplateList } from '#/data/queryapi/reads'
import { TemplateList } from '#/forms/lists/TemplateList'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { DocketProgressStore } from '#/offline/progressStores'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { CompletedDocketList } from './CompletedDocketList'
import { getDocketResultFilters, toDocketFilter } from './docketFilters'
import { SavedDocketList } from './SavedDocketList'

/** The dockets that can be filled in, that are, and that were submitted. */
export const Dockets = observer(function Dockets({ match }: RouteProps<'/dockets/:tab/:search?'>) {
  const [{ filter }, change] = useKeptState<{ filter: FilterValues }>('Dockets', { filter: {} })
  // The empty dependency list makes this run once for each mount, so a new filter or a lost
  // connection isn't counted as another opening.
  useEffect(() => LegacyAnalytics.track('Dockets', 'List', 'Opened'), [])
  const { isOffline } = OfflineStore
  // Read during this render and not within the tab's callback, because MobX tracks for this
  // component only what its own render reads, and the callback is called by the tabbed screen.
  const drafts = DocketProgressStore.findAll()
  return (
    <TabbedScreen
      match={match}
      title={t('Dockets')}
      onSearched={() => LegacyAnalytics.track('Dockets', 'List', 'Searched')}
      tabs={{
        templates: {
          label: 'Templates',
          searched: (search, isTyping) => (
            <TemplateList
              search={search}
              isTyping={isTyping}
              read={getDigitalDocketTemplateList}
              toRow={({ id, title }) => ({
                key: id,
                title,
                onClick: () => RouteStore.push('/docketTemplate/:id', { id }),
              })}
              firstRow={
                !isOffline && {
                  key: 'capture',
                  title: t('digitalDockets.capturedDocket'),
                  onClick: () => RouteStore.push('/docket/capture'),
                }
              }
              foundText={foundText}
            />
          ),
        },
        saved: {
          label: 'dockets.savedDockets',
          content: () => <SavedDocketList savedDockets={drafts} />,
        },
        results: {
          label: 'dockets.completedDockets',
          filters: isOffline
            ? undefined
            : getDocketResultFilters(filter, (values) => change({ filter: values })),
          // Offline the filter panel is left out, but the kept filter still goes into the list's
          // parameters.
          content: () => <CompletedDocketList filter={toDocketFilter(filter)} />,
        },
      }}
    />
  )
})

import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { CardItem } from '#/components/classic/cards/CardItem'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { useLazyFetch } from '#/data/queryapi/fetching/useLazyFetch'
import { getProjectDocuments } from '#/data/queryapi/reads'
import type { ProjectDocument } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'

/** The models of a project. */
export const LegacyDocumentsSection = observer(function LegacyDocumentsSection({
  projectId,
}: {
  projectId: number | undefined
}) {
  const { isOffline } = OfflineStore
  const [load, { data, isLoading }] = useLazyFetch(getProjectDocuments)
  useEffect(() => {
    if (!isOffline && projectId) void load({ projectId })
  }, [load, projectId, isOffline])

  if (isOffline)
    return <EmptyStateNotice icon="noInternet" primaryText={t('offline.informationNotDisplayed')} />
  return <GroupedCardList cards={data.map(toCard)} isLoading={isLoading} loadingIcon="user" />
})

function toCard({ id, attachment, document }: ProjectDocument): CardItem {
  // "/project/<project>/folder/<folder>/item/<document>/version/<version>"
  const [, , bimProjectId, , , , bimDocId] = (attachment ?? '').split('/')
  return {
    key: String(id),
    rows: [{ label: 'Name', text: document.name || `#${id}`, icon: 'attachment' }],
    topRightText: `${t('Type')}: ${document.type.label}`,
    actions:
      bimProjectId && bimDocId
        ? [
            {
              label: 'View',
              onClick: {
                location: '/autodesk/view/bimProject/:bimProjectId/bimDocument/:bimDocId',
                params: { bimProjectId, bimDocId },
              },
            },
          ]
        : [],
  }
}

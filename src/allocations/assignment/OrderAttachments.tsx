/*
 * Lists the files of an order, its attachments mixed with its project documents, and opens one on
 * a tap. The list comes from the order already at hand, but the address of a file is fetched only
 * when it is tapped. `opening` remembers the file last tapped, which shows a spinner and takes no
 * second tap in the meantime.
 */
import { useApolloClient } from '@apollo/client/react'
import { IonIcon, IonSpinner } from '@ionic/react'
import { chevronForward, cloudOfflineOutline } from 'ionicons/icons'
import { useState } from 'react'
import { FieldRow } from '#/components/kit/FieldRow'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { TagIcon } from '#/components/kit/TagIcon'
import { getOrderAttachment, getOrderProjectDocument, type OrderFragment } from '#/data/dashboard/documents'
import { openExternal } from '#/device/browser'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'

interface OrderFile {
  id: string
  name: string
  isProjectDocument: boolean
}

/**
 * `projectDocuments` may be missing altogether, so an order read without that field fits too;
 * `filesOf` then takes it as having none.
 */
interface OrderWithFiles extends Pick<OrderFragment, 'id'>, Partial<Pick<OrderFragment, 'projectDocuments'>> {
  attachments: { edges: readonly { node: { id: string; name: string | null } }[] } | null
}

function filesOf(order: OrderWithFiles): OrderFile[] {
  const attachments = order.attachments?.edges.map(({ node }) => node) ?? []
  const documents = FeatureFlags.timeline_order_project_documents.isEnabled()
    ? (order.projectDocuments?.edges.map(({ node }) => node) ?? [])
    : []
  // Both kinds become one list, sorted by name without regard to case: 'plan' comes before 'Site'.
  // The flag kept on each file later decides which query finds its address.
  return [
    ...attachments.map(({ id, name }) => ({ id, name: name ?? '', isProjectDocument: false })),
    ...documents.map(({ id, label }) => ({ id, name: label ?? '', isProjectDocument: true })),
  ].sort((one, other) => one.name.toLowerCase().localeCompare(other.name.toLowerCase()))
}

/** The papers of an order and of its project. They are at the server only. */
export function OrderAttachments({ order }: { order: OrderWithFiles | null | undefined }) {
  const { offline } = useOffline()
  const client = useApolloClient()
  const [opening, setOpening] = useState<string>()
  const files = order ? filesOf(order) : []
  // Must stay below the hooks, which have to run in the same order on every render.
  if (!order || files.length === 0) return null

  /** An address holds for a short while, so it is asked for with each tap. */
  const findAddress = async ({ id, isProjectDocument }: OrderFile) => {
    // Passes over Apollo's cache, which could otherwise answer with an address that no longer
    // holds.
    const fetchPolicy = 'network-only'
    if (!isProjectDocument) {
      const { data } = await client.query({ query: getOrderAttachment, variables: { id }, fetchPolicy })
      return data?.orderAttachment?.url
    }
    // A project document is looked up together with the order, while an attachment needs only its
    // own id.
    const variables = { projectDocumentId: id, orderId: order.id }
    const { data } = await client.query({ query: getOrderProjectDocument, variables, fetchPolicy })
    return data?.orderProjectDocument?.url
  }
  const open = async (file: OrderFile) => {
    setOpening(file.id)
    try {
      const address = await findAddress(file)
      // Without an address nothing is opened. A failed query ends in the `catch`, and either way
      // the row can be tapped again.
      if (address) openExternal(address)
    } catch (error) {
      console.error('[gt]: Unable to open a file of an order:', error)
    } finally {
      // Clears the mark only if it is still this file's. If A is tapped and then B, the mark is
      // B's, and A finishing first must not take away B's spinner.
      setOpening((current) => (current === file.id ? undefined : current))
    }
  }
  return (
    <>
      <SectionHeader text={t('allocations.detail.attachments.title')} />
      {files.map((file) => (
        <FieldRow
          key={file.id}
          singleItem
          className="assignment-card"
          onClick={offline || opening === file.id ? undefined : () => void open(file)}
          end={
            offline ? (
              <TagIcon icon={cloudOfflineOutline} backgroundColor="#8D8E8E" />
            ) : opening === file.id ? (
              <IonSpinner name="circular" color="secondary" />
            ) : (
              <IonIcon icon={chevronForward} color="secondary" className="field-row-chevron" />
            )
          }
        >
          <div className="ellipsis">{file.name}</div>
        </FieldRow>
      ))}
    </>
  )
}

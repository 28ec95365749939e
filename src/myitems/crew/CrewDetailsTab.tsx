/*
 * Shows a worker's contact details, emergency contact, employment type and tags as labelled rows.
 */
import { DetailRowList } from '#/components/classic/DetailRowList'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import { TagList } from '#/components/classic/TagList'
import type { User } from '#/data/queryapi/records'
import { normalisePhoneNumber } from '#/util/normalisePhoneNumber'

/** How to reach a worker; it comes without one while that loads. */
export function CrewDetailsTab({ worker }: { worker?: User }) {
  // Returns before the fields are read, which would throw without a worker.
  if (!worker) return <SkeletonLines />
  const { address, emergency_contact: emergency, tags } = worker
  // Address, emergency contact and employment type may each be missing, which leaves their texts
  // undefined. Only the worker's own number is normalised; the emergency number is shown as it was
  // entered.
  return (
    <DetailRowList
      rows={[
        { label: 'user.full_name', text: worker.full_name },
        { label: 'user.contact_number', text: normalisePhoneNumber(worker.contact_number) },
        { label: 'user.address', text: address?.full_address },
        { label: 'user.suburb', text: address?.suburb },
        { label: 'user.emergency_contact.name', text: emergency?.name },
        { label: 'user.emergency_contact.contact_number', text: emergency?.contact_number },
        { label: 'user.email', text: worker.email },
        { label: 'user.employment_type', text: worker.employment_type?.name },
        { label: 'user.tags', text: tags.length > 0 && <TagList tags={tags} /> },
      ]}
    />
  )
}

import { InitialsAvatar } from '#/components/kit/InitialsAvatar'
import type { AllocationRow } from './AllocationRow'
import './ResourceAvatar.css'

/** The picture of a worker or an asset; of both, the worker stands in front. */
export const ResourceAvatar = ({ worker, asset }: Omit<AllocationRow, 'id'>) => (
  <div slot="start" className="resource-avatar">
    {asset && <InitialsAvatar src={asset.picture} alt={asset.name} />}
    {worker && <InitialsAvatar src={worker.picture} alt={worker.name} />}
  </div>
)

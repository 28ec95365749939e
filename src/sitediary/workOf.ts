import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'

/** By what an activity is proposed. */
export const workOf = (
  diary: Pick<SupervisorSiteDiaryFragment, 'site' | 'order'> | null | undefined,
): { projectId?: string; orderId?: number | null } => ({
  projectId: diary?.site?.project?.id,
  orderId: diary?.order?.orderId,
})

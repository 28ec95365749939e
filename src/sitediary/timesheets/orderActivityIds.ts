import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'

/** What the order asks for is most likely what was done. */
export const orderActivityIds = ({ order }: Pick<SupervisorSiteDiaryFragment, 'order'>): string[] =>
  (order?.orderActivities?.edges ?? []).flatMap(({ node }) => node.activity?.id ?? [])

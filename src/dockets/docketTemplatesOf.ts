import type { LegacyAllocation } from '#/data/queryapi/records'

type OfferedTemplate = LegacyAllocation['order_task']['task']['digital_docket_templates'][number]

/** The docket templates that the client and the task of a shift offer, each once. */
export function docketTemplatesOf({
  order,
  order_task,
}: Pick<LegacyAllocation, 'order' | 'order_task'>): OfferedTemplate[] {
  const offered = [
    ...(order?.client?.digital_docket_templates ?? []),
    ...(order_task?.task?.digital_docket_templates ?? []),
  ]
  const byId = new Map(offered.map((template) => [template.id, template]))
  return [...byId.values()].sort((one, other) => one.id - other.id)
}

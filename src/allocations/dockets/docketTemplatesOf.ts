import type { LegacyAllocation } from '#/data/queryapi/records'

type Templates = LegacyAllocation['order_task']['task']['digital_docket_templates']

/** The dockets that an allocation's client or task asks for, each once, the oldest first. */
export function docketTemplatesOf({ order, order_task }: LegacyAllocation): Templates {
  const templates = [
    ...(order?.client?.digital_docket_templates ?? []),
    ...(order_task?.task?.digital_docket_templates ?? []),
  ]
  const byId = new Map(templates.map((template) => [template.id, template]))
  return [...byId.values()].sort((one, other) => one.id - other.id)
}

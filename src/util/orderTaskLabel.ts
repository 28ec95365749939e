export interface LabelledOrderTask {
  description?: string | null
  task?: { name: string } | null
}

export function orderTaskLabel(orderTask: LabelledOrderTask | null | undefined): string | null {
  if (!orderTask) return ''
  if (!orderTask.task) return null
  return `${orderTask.task.name} ${orderTask.description ? ` - ${orderTask.description}` : ''}`
}

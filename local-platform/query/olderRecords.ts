import type { Work } from '../world'

/** Whom and what a form result or docket is about, by id. */
export type Subjects = Partial<Record<SubjectKind, number | null>>
export type SubjectKind = 'client' | 'project' | 'asset' | 'supplier' | 'worker' | 'supervisor'

export interface WorkItemHours {
  work_item: number
  start_time: string
  end_time: string
}

/** What only the older APIs know of a tenant's work. */
export interface OlderRecords {
  formSubjects: Map<number, Subjects>
  docketSubjects: Map<number, Subjects>
  /** What an order is hired as, by its id. */
  hireTypes: Map<number, number>
  /** The codes that the hours of a timesheet are booked against, by its id. */
  workItems: Map<number, WorkItemHours[]>
  /** Push tokens by the user to whom they belong. */
  devices: Map<string, { userId: number; service: string }>
  /** Proofs of competencies and inductions that wait for the office. */
  proofs: Record<string, unknown>[]
}

const all = new WeakMap<Work, OlderRecords>()

export function olderRecords(work: Work): OlderRecords {
  const known = all.get(work)
  if (known) return known
  const made = {
    formSubjects: new Map(),
    docketSubjects: new Map(),
    hireTypes: new Map(),
    workItems: new Map(),
    devices: new Map(),
    proofs: [],
  }
  all.set(work, made)
  return made
}

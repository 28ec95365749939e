import { Refusal } from '../http'

/** Takes back writes that belong to something that was refused later on. */
export class UndoLog {
  private steps: (() => void)[] | undefined

  note(step: () => void) {
    this.steps?.push(step)
  }

  /** Does all of it or nothing. */
  together<T>(change: () => T): T {
    if (this.steps) return change()
    this.steps = []
    try {
      return change()
    } catch (error) {
      for (const step of this.steps.reverse()) step()
      throw error
    } finally {
      this.steps = undefined
    }
  }
}

/** Records by id. It knows when each was changed and which are gone, for devices that ask what is new. */
export class Table<Row extends { id: number }> {
  private readonly rows = new Map<number, Row>()
  private readonly changedAt = new Map<number, number>()
  private readonly gone = new Map<number, Row>()

  constructor(
    /** As messages name one record, e.g. "order" */
    private readonly what: string,
    /** Every table counts from another number, so that a mistaken id finds nothing. */
    private nextId: number,
    private readonly undo: UndoLog,
  ) {}

  get(id: number | null | undefined): Row | undefined {
    return id == null ? undefined : this.rows.get(id)
  }

  /** Refuses with 404 when there is none. */
  need(id: number | null | undefined): Row {
    const row = this.get(id)
    if (!row) throw new Refusal(404, `There is no ${this.what} ${id ?? 'without an id'}`)
    return row
  }

  all(): Row[] {
    return [...this.rows.values()]
  }

  where(test: (row: Row) => boolean): Row[] {
    return this.all().filter(test)
  }

  find(test: (row: Row) => boolean): Row | undefined {
    for (const row of this.rows.values()) if (test(row)) return row
    return undefined
  }

  add(values: Omit<Row, 'id'>): Row {
    const row = { ...values, id: this.nextId++ } as Row
    this.rows.set(row.id, row)
    this.changedAt.set(row.id, Date.now())
    this.undo.note(() => this.rows.delete(row.id))
    return row
  }

  change(id: number, changes: Partial<Row>): Row {
    const row = this.need(id)
    const before = { ...row }
    this.undo.note(() => Object.assign(row, before))
    Object.assign(row, changes)
    this.changedAt.set(id, Date.now())
    return row
  }

  remove(id: number): Row {
    const row = this.need(id)
    this.rows.delete(id)
    this.gone.set(id, row)
    this.changedAt.set(id, Date.now())
    this.undo.note(() => {
      this.gone.delete(id)
      this.rows.set(id, row)
    })
    return row
  }

  /** Everything when no time is given. */
  changesSince(time?: number): { update: Row[]; remove: Row[] } {
    if (time === undefined) return { update: this.all(), remove: [] }
    const isNew = ({ id }: Row) => this.changedAt.get(id)! >= time
    return { update: this.where(isNew), remove: [...this.gone.values()].filter(isNew) }
  }
}

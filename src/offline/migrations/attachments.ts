/*
 * Moves the files of drafts out of a shared folder into one folder for each draft, first for
 * forms, then for dockets. Files are copied into a temporary tree, the old tree is removed or set
 * aside, and the temporary one takes its name; last, the addresses in the database follow. The
 * copies note in `places` where each file will lie, and the rewriting of the rows reads it, so all
 * copies must have ended by then. A step that fails is logged, and the next one still runs.
 */
import { hasDatabase } from '#/device/database'
import { files } from '#/device/files'
import { attachmentFolder, attachmentName, hasFiles, type AttachmentRoot } from '../attachmentFolders'
import { host } from '../host'
import { SqliteDatabase, type DraftTable, type SavedItemRow } from '../SqliteDatabase'

interface Kind {
  table: DraftTable
  root: AttachmentRoot
  word: string
}

const kinds: Kind[] = [
  { table: 'form_result', root: 'Forms', word: 'form' },
  { table: 'digital_docket', root: 'Dockets', word: 'docket' },
]

/** The files of all drafts lay side by side in one folder; since then each draft has its own. */
export async function sortAttachments(): Promise<void> {
  if (!hasDatabase()) return
  const database = new SqliteDatabase()
  for (const kind of kinds) await new Sorting(database, kind).run()
}

type Draft = SavedItemRow & { item: { result_data?: object[] } | null }

/**
 * The cast checks nothing: a broken draft may have no item, or a text for its answers. Both count
 * as no answers.
 */
function answersOf(row: SavedItemRow): object[] {
  const answers = (row as Draft).item?.result_data
  return Array.isArray(answers) ? answers : []
}

/** Such an attachment is the file itself. */
const isInline = (attachment: string | undefined) => !!attachment?.includes('base64')

class Sorting {
  /** Where each file ends up, by the draft's id and the file's name. */
  private readonly places = new Map<string, string>()
  /**
   * The new tree while it is being filled, such as `FormsTemp`; it becomes `Forms` at the end.
   */
  private readonly sorted: string
  /**
   * Takes the whole old tree, such as `FormsOld`, when at least one copy failed.
   */
  private readonly unsorted: string

  constructor(
    private readonly database: SqliteDatabase,
    private readonly kind: Kind,
  ) {
    this.sorted = `${kind.root}Temp`
    this.unsorted = `${kind.root}Old`
  }

  async run(): Promise<void> {
    const { root, table, word } = this.kind
    const rows = await this.database.findAll(table)
    const copied = await Promise.all(
      rows.flatMap((row) => this.filesOf(row).map((name) => this.copy(row.id, name))),
    )
    // What could not be copied must not go with the folder.
    await this.attempt(`failed to remove old ${word} directories from filesystem`, () =>
      copied.every(Boolean) ? files().removeDirectory(root) : files().rename(root, this.unsorted),
    )
    // Without any files `every` holds and `some` does not: the old folder goes, and there is no
    // temporary one to rename.
    if (copied.some(Boolean))
      await this.attempt(`failed to rename temp ${word} directories`, () => files().rename(this.sorted, root))
    // Comes last because the addresses name places that exist only after the renaming.
    await this.attempt(`failed to update new filepaths for saved ${word} attachments`, () =>
      Promise.all(rows.map(async (row) => this.database.insert(table, await this.withNewAddresses(row)))),
    )
  }

  /**
   * The names that are worth copying: those with an address at the same index that is not the file
   * itself.
   */
  private filesOf(row: SavedItemRow): string[] {
    return answersOf(row)
      .filter(hasFiles)
      .flatMap(({ attachments = [], filenames = [] }) =>
        filenames.filter((name, index) => name && attachments[index] && !isInline(attachments[index])),
      )
  }

  private async copy(savedId: string, name: string): Promise<boolean> {
    const { root, word } = this.kind
    const place = `${attachmentFolder(root, savedId)}/${attachmentName(name)}`
    const isCopied = await this.attempt(`Failed to copy used ${word} resultData attachments`, async () => {
      // An earlier run that was cut short may have sorted it already.
      const from = (await files().exists(place)) ? place : `${root}/${name}`
      // Only the root changes: `Forms/17/a_b.jpg` is written to `FormsTemp/17/a_b.jpg`, so that
      // renaming the root puts it at `place`.
      await files().copy(from, this.sorted + place.slice(root.length))
    })
    // Notes the place after the renaming, not the present one. A file that failed keeps its own
    // name under the set-aside tree, since a single failure is enough to have that tree kept.
    this.places.set(`${savedId}/${name}`, isCopied ? place : `${this.unsorted}/${name}`)
    return isCopied
  }

  private async withNewAddresses(row: SavedItemRow): Promise<SavedItemRow> {
    if (this.filesOf(row).length === 0) return row
    const answers = answersOf(row).map(async (answer) => {
      if (!hasFiles(answer)) return answer
      const { attachments = [], filenames = [] } = answer
      const addresses = filenames.map(async (name, index) => {
        const place = this.places.get(`${row.id}/${name}`)
        const attachment = attachments[index]
        // Inline files and names without a noted place keep the address they had.
        return isInline(attachment) || !place ? attachment : files().pageAddress(place)
      })
      return { ...answer, attachments: await Promise.all(addresses) }
    })
    return { ...row, item: { ...(row as Draft).item, result_data: await Promise.all(answers) } }
  }

  /** A failure is logged and goes no further: the other files and drafts go on. */
  private async attempt(failure: string, step: () => Promise<unknown>): Promise<boolean> {
    try {
      await step()
      return true
    } catch (error) {
      host.logError(new Error(`Migration script - ${failure}`), { error })
      return false
    }
  }
}

import { isStoredAt } from '#/util/isStoredAt'
import type { Diary } from './Diary'
import type { DiaryMaterial, StoredPicture } from './diaryRecords'

const filesOf = ({ notes, materialTransactions }: Diary): (string | undefined)[] => [
  ...notes.map(({ attachment }) => attachment?.s3Path),
  ...materialTransactions.map(({ docket }) => docket?.image?.s3Path),
]

/**
 * The server tells a file by its address, whatever path it was sent under. Those that have gone out from here keep the path by
 * which the others know them.
 */
export function withKnownFiles(newest: Diary, others: readonly Diary[]): Diary {
  const paths = others.flatMap(filesOf).filter(Boolean)
  const know = <Picture extends StoredPicture | null>(picture: Picture): Picture => {
    const path = picture && paths.find((one) => isStoredAt(picture.s3Path, one))
    return path ? { ...picture, s3Path: path } : picture
  }
  const knowDocket = ({ docket, ...item }: DiaryMaterial): DiaryMaterial => ({
    ...item,
    docket: docket && { ...docket, image: know(docket.image) },
  })
  return {
    ...newest,
    notes: newest.notes.map((note) => ({ ...note, attachment: know(note.attachment) })),
    materialTransactions: newest.materialTransactions.map(knowDocket),
  }
}

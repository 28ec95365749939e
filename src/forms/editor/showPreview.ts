/*
 * Opens the preview of a stored result, or nothing when no address comes back.
 */
import { previewFormResult } from '#/data/queryapi/writes/formDocuments'
import { openDocument } from '#/state/media'

export async function showPreview(savedId: string): Promise<void> {
  const address = await previewFormResult(savedId)
  if (address) await openDocument(address)
}

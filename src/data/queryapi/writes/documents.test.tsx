/*
 * Checks that `uploadCompetency` sends front and back as one joined picture, and sends the request
 * only once that picture has been stored. `sent` gathers the names of the mutations in order,
 * while the stubbed `fetch` refuses the upload in the first round and accepts it in the second.
 */
import { expect, test, vi } from 'vitest'
import { mutationClient } from '../../clients/GraphQLBatchClient'
import { uploadCompetency } from './documents'

vi.mock('#/state/media', () => ({ mergeImagesVertically: async () => 'data:image/jpeg;base64,AAAA' }))

test('front and back go as one picture, and a request whose picture was not stored does not go', async () => {
  const sent: string[] = []
  vi.spyOn(mutationClient, 'mutation').mockImplementation(async (payload) => {
    const { query, variables } = payload as { query: string; variables: { documentUpload?: object } }
    sent.push(/mutation (\w+)/.exec(query)![1]!)
    if (variables.documentUpload) expect(variables.documentUpload).toMatchObject({ attachment: 'joined.jpg' })
    const body = {
      DocumentUploads: { createSignedAttachmentUrl: { url: 'https://s/1', path: 'joined.jpg' } },
    }
    return { success: true, status: 200, body: body as never }
  })
  const picture = { url: 'data:,', s3Path: 'front.jpg' }
  const request = {
    compliance: { primary: 'Licence', value: 1 },
    attachment: picture,
    secondaryAttachment: { url: 'data:,', s3Path: 'back.jpg' },
  }
  let status = 403
  // Reads `status` at each call, so setting it to 204 below changes this same stub.
  vi.stubGlobal('fetch', async () => new Response(null, { status }))
  await expect(uploadCompetency(request, 'form')).rejects.toThrow('Unable to upload to S3')
  // The address was asked for, but the failed upload ended the try before its mutation.
  expect(sent).toEqual(['createAttachmentUrl'])
  status = 204
  await uploadCompetency(request, 'form')
  expect(sent.at(-1)).toBe('uploadCompetency')
})

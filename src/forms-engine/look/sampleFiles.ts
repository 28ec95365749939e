import type { FormProps } from '..'
import { samplePicture } from '#/components/look/samplePicture'
import { wait } from '#/util/wait'

const refused = new Set<string>()

/** A file named "slow" takes its time, one named "refused" gets through only at the second try. */
export const uploadSample: FormProps['onUpload'] = async (filename, data) => {
  await wait(filename.includes('slow') ? 3000 : 200)
  if (filename.includes('refused') && !refused.has(filename)) {
    refused.add(filename)
    throw new Error('The server refused the file')
  }
  return { data, path: `forms/${filename}` }
}

export const pickSamplePhoto: FormProps['onAddPhoto'] = async () => [
  { filename: 'site.png', data: samplePicture },
]

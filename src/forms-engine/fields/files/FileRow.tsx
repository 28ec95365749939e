import { useState } from 'react'
import { Icon } from '#/components/classic/Icon'

export interface ShownFile {
  filename: string
  data?: string
  /** Why it was not stored. */
  error?: string
}

interface FileRowProps extends ShownFile {
  isImage: boolean
  /** Of a file that lies in the storage. */
  onOpen: () => void
}

export function FileRow({ filename, data = '', isImage, error, onOpen }: FileRowProps) {
  const [missing, setMissing] = useState<string>()
  const isStored = /^https?:/.test(data)
  const isShown = (isImage || data.startsWith('data:image/')) && data && missing !== data
  return (
    <button type="button" className="file-row-file" disabled={!isStored} onClick={onOpen}>
      {isShown ? (
        // Without a connection a stored picture can't be had.
        <img src={data} alt="" loading="lazy" decoding="async" onError={() => setMissing(data)} />
      ) : (
        <Icon
          name={error ? 'failed' : isImage ? 'image' : 'file'}
          size="xlarge"
          color={error ? 'error' : undefined}
        />
      )}
      <span>
        {filename}
        {error && <div className="field-messages">{error}</div>}
      </span>
    </button>
  )
}

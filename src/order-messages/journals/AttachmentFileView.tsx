import { useState } from 'react'
import { Icon } from '#/components/classic/Icon'
import type { IconName } from '#/components/classic/iconPictures'
import { ImageModal } from '#/components/classic/ImageModal'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { fileExtension, openDocument } from '#/state/media'
import './journals.css'

const kinds: readonly [extensions: string, icon: IconName][] = [
  ['png jpg jpeg tiff bmp', 'image'],
  ['xls xlsx csv', 'excel'],
  ['gif', 'gif'],
  ['mov mpeg', 'mov'],
  ['pdf', 'pdf'],
  ['ppt', 'powerpoint'],
  ['word doc txt msword', 'word'],
  ['zip x-compressed-zip', 'zip'],
]

function fileIcon(name: string): IconName {
  const extension = fileExtension(name)
  return kinds.find(([extensions]) => extensions.split(' ').includes(extension))?.[1] ?? 'file'
}

interface AttachmentFileViewProps {
  file: { name: string; url: string }
}

/** A file that came with a record; a tap opens it. */
export function AttachmentFileView({ file }: AttachmentFileViewProps) {
  const [isOpen, setOpen] = useState(false)
  const icon = fileIcon(file.name)
  return (
    <div>
      <Typography color="primary" dataTestId="global-input-label">
        {t('Attachment')}
      </Typography>
      <button
        type="button"
        className="attachment-file"
        onClick={() => (icon === 'image' ? setOpen(true) : void openDocument(file.url))}
      >
        <Icon name={icon} color="selected" />
        <Typography noWrap noPadding>
          {file.name}
        </Typography>
      </button>
      <ImageModal isOpen={isOpen} onClose={() => setOpen(false)} image={file} hideOptions />
    </div>
  )
}

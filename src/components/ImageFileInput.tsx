import type { ChangeEvent, CSSProperties } from 'react'

interface ImageFileInputProps {
  label?: string
  /** `read` of `usePictureChoice`. */
  onChange: (event: ChangeEvent<HTMLInputElement>) => void
}

const overAll: CSSProperties = {
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  opacity: 0,
  cursor: 'pointer',
}

/** A browser's own file chooser, unseen over whatever is tapped to choose a picture. */
export const ImageFileInput = ({ label, onChange }: ImageFileInputProps) => (
  <input
    type="file"
    name="myfile"
    accept="image/*"
    aria-label={label}
    style={overAll}
    onClick={(event) => event.stopPropagation()}
    onChange={(event) => {
      onChange(event)
      // The same file can be chosen again.
      event.target.value = ''
    }}
  />
)

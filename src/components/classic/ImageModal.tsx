/*
 * Shows a picture in a full-screen dialog, under a header with a close button, the name and a
 * button for the options sheet. The parent owns `isOpen` and the image; only the state of the
 * sheet is kept here. `Picture` keeps its own loading state and is keyed by the address, so
 * another picture is mounted afresh and begins with its placeholder again.
 */
import { useState } from 'react'
import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import { PinchZoom } from '../PinchZoom'
import { FullScreenDialog } from './FullScreenDialog'
import { IconButton } from './IconButton'
import { OptionsSheet } from './OptionsSheet'
import { SkeletonText } from './SkeletonText'
import { Typography } from './Typography'

export interface ImageModalProps {
  isOpen: boolean
  onClose: () => void
  /**
   * Without it the dialog has neither header nor picture; whether it is open depends on `isOpen`
   * alone.
   */
  image?: { name?: string; url: string } | null
  /**
   * The Delete option calls this and not `onClose`. Leaving it out does not remove the option:
   * `hideOptions` does.
   */
  onDelete?: () => void
  /** To look at only. */
  hideOptions?: boolean
}

/** One picture over the whole page, to zoom into and perhaps to delete. */
export function ImageModal({ isOpen, onClose, image, onDelete, hideOptions = false }: ImageModalProps) {
  const [optionsAreOpen, setOptionsAreOpen] = useState(false)
  const { classes } = useStyles()
  // Resets the sheet as well, because its state outlasts a closed dialog while this component
  // stays mounted: the next opening would otherwise begin with the sheet up.
  const close = () => {
    setOptionsAreOpen(false)
    onClose()
  }
  return (
    <FullScreenDialog isOpen={isOpen} onClose={close}>
      {image && (
        <>
          <div className={classes.header}>
            <IconButton
              name="close"
              label={t('Close')}
              color="hint"
              dataTestId="image-modal-close"
              onClick={close}
            />
            <Typography noWrap className={classes.name}>
              {image.name}
            </Typography>
            {!hideOptions && (
              <IconButton name="options" color="hint" onClick={() => setOptionsAreOpen(true)} />
            )}
          </div>
          <Picture key={image.url} {...image} />
        </>
      )}
      {!hideOptions && (
        <OptionsSheet
          isOpen={optionsAreOpen}
          onClose={() => setOptionsAreOpen(false)}
          hideOverlay
          options={[{ text: t('Delete'), name: 'delete', color: 'error', onClick: () => onDelete?.() }]}
        />
      )}
    </FullScreenDialog>
  )
}

function Picture({ name, url }: { name?: string; url: string }) {
  // Until `load` the image is hidden by its visibility and not left out, since it must be in the
  // page for the event to arrive.
  const [isLoading, setIsLoading] = useState(true)
  const { classes } = useStyles()
  return (
    <>
      {isLoading && <SkeletonText height="ultra" />}
      <PinchZoom className={classes.zoom}>
        <div className={classes.box}>
          <img
            src={url}
            alt={name ?? ''}
            draggable={false}
            className={classes.picture}
            style={{ visibility: isLoading ? 'hidden' : undefined }}
            onLoad={() => setIsLoading(false)}
          />
        </div>
      </PinchZoom>
    </>
  )
}

const useStyles = tss.withName('ImageModal').create(({ theme }) => ({
  header: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    minHeight: '8rem',
    padding: '0 1rem',
    borderBottom: `1px solid ${theme.palette.brand.silver}`,
  },
  name: { flex: 1 },
  zoom: { flex: 1, minHeight: 0 },
  box: { display: 'flex', alignItems: 'center', height: '100%' },
  picture: { width: '100%' },
}))

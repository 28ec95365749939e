import { List, Map as PersistentMap } from 'immutable'
import { type ReactNode, useEffect, useId, useRef, useState } from 'react'
import { IconButton } from '#/components/classic/IconButton'
import { openExternal } from '#/device/browser'
import { t } from '#/foundation/texts/translator'
import { useIsHere, useSteady } from '#/foundation/hooks'
import { bringPictures } from '#/state/media'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'
import {
  Button,
  CircularProgress,
  DialogActions,
  DialogContent,
  DialogTitle,
} from '#/foundation/theme/olderKit'
import type { FieldProps } from '../../FieldProps'
import { LiftedDialog } from '../../LiftedDialog'
import { ClearButton } from '../ClearButton'
import { FieldMessages } from '../FieldMessages'
import { AddFileButton, type NewFile } from './AddFileButton'
import { FileRow, type ShownFile } from './FileRow'
import './FileUpload.css'

/** `data` is the content as a data address, or the web address of a stored file; `path` is empty until it is stored. */
export type FileValue = PersistentMap<'filename' | 'data' | 'path', string>

export interface FileUploadProps extends FieldProps<List<FileValue>> {
  /** New files join the others; else a new one takes the place of the old. */
  multiple?: boolean
  /** Photos of the camera and the library. */
  image?: boolean
  /** As the "accept" of a file field. */
  acceptTypes?: string
  uploadLabel?: ReactNode
  /** Stands there while the answer has no file. */
  emptyMsg?: string
  /** Draws a file, also one that was refused: that has an `error`. */
  renderFile?: (file: ShownFile, index: number) => ReactNode
}

interface FailedFile extends NewFile {
  error: string
}

/** An answer made of files. Each is stored as soon as it is added; one that could not be is told of and left out. */
export function FileUpload({
  metadata,
  value,
  onChange,
  onArrival,
  invalidMsgs,
  viewMode,
  multiple = false,
  image = false,
  acceptTypes,
  uploadLabel = t('UploadFile'),
  emptyMsg = t('NoItem', t('attachments')),
  renderFile,
  online = true,
  onUpload,
  isUploading,
  onAddPhoto,
  onOpenImage,
}: FileUploadProps) {
  const uploadKey = useId()
  const [isBusy, setIsBusy] = useState(false)
  const [failed, setFailed] = useState<FailedFile[]>([])
  const list = useRef<HTMLDivElement>(null)
  const tellUploading = useSteady((is: boolean) => isUploading?.(uploadKey, is))
  const isHere = useIsHere()
  // A field that goes away must not hold back the form for ever.
  useEffect(() => {
    tellUploading(false)
    return () => tellUploading(false)
  }, [tellUploading])
  useEffect(() => {
    list.current!.scrollTop = list.current!.scrollHeight
  }, [isBusy, value.size])

  const store = async (filename: string, data: string): Promise<FileValue> => {
    if (!onUpload && online) console.warn('Should define onUpload function when it is online mode.')
    const stored = onUpload ? await onUpload(filename, data) : { data }
    return PersistentMap({ filename, data: stored.data, path: stored.path ?? '' })
  }

  const addFiles = async (choosing: Promise<readonly NewFile[]>) => {
    setIsBusy(true)
    tellUploading(true)
    try {
      const [arrived, refused]: [FileValue[], FailedFile[]] = [[], []]
      const adding = (await choosing).map(async ({ filename, data }) => {
        try {
          arrived.push(await store(filename, await data))
        } catch (error) {
          refused.push({ filename, data, error: errorText(error) })
        }
      })
      await Promise.all(adding)
      if (arrived.length > 0) onArrival((newest) => (multiple ? newest.concat(arrived) : List(arrived)))
      if (isHere()) return setFailed((before) => [...before, ...refused])
      for (const { filename, error } of refused)
        MessageService.addMessage({
          variant: 'warning',
          text: t('image.upload.fail', `${filename}: ${error}`),
        })
    } finally {
      setIsBusy(false)
      tellUploading(false)
    }
  }

  const add = (choosing: Promise<readonly NewFile[]>) => void bringPictures(() => addFiles(choosing))

  const tryAgain = () => {
    setFailed([])
    add(Promise.resolve(failed))
  }

  const open = ({ data = '', filename }: ShownFile) => {
    if (onOpenImage) onOpenImage(data, filename)
    else openExternal(data)
  }
  const drawFile =
    renderFile ?? ((file: ShownFile) => <FileRow {...file} isImage={image} onOpen={() => open(file)} />)

  const isEditable = viewMode === 'edit'
  return (
    <div aria-invalid={invalidMsgs.size > 0}>
      <div ref={list} className="file-list">
        {value.map((file, index) => (
          <div key={index} className="file-row">
            {drawFile({ filename: file.get('filename', ''), data: file.get('data', '') }, index)}
            {multiple && isEditable && (
              <IconButton name="clear" label={t('Delete')} onClick={() => onChange(value.delete(index))} />
            )}
          </div>
        ))}
        {value.isEmpty() && !isBusy && <div className="file-list-line">{emptyMsg}</div>}
        {isBusy && (
          <div className="file-list-line">
            <CircularProgress size={24} aria-label={t('Uploading')} />
          </div>
        )}
      </div>
      {isEditable && (
        <div className="file-actions">
          <AddFileButton
            image={image}
            multiple={multiple}
            acceptTypes={acceptTypes}
            disabled={isBusy}
            onAddPhoto={onAddPhoto}
            onFiles={add}
          >
            {uploadLabel}
          </AddFileButton>
          <ClearButton
            label={t(multiple ? 'fileUpload.clearAll' : 'common.clear')}
            disabled={isBusy || value.isEmpty()}
            onClick={() => onChange(List())}
          />
        </div>
      )}
      <FieldMessages messages={invalidMsgs} />
      <LiftedDialog
        open={!isBusy && failed.length > 0}
        // A photo may be nowhere else: a tap beside the dialog doesn't drop it.
        onClose={(_, reason) => reason !== 'backdropClick' && setFailed([])}
        fullWidth
      >
        <DialogTitle>
          {t('fileUpload.errorDialogTitle')}
          {metadata.question}
        </DialogTitle>
        <DialogContent>
          {failed.map(({ filename, error }, index) => (
            <div key={index} className="file-row">
              {drawFile({ filename, error }, index)}
            </div>
          ))}
        </DialogContent>
        <DialogActions>
          <Button onClick={() => setFailed([])}>{t('common.ok')}</Button>
          <Button variant="contained" onClick={tryAgain}>
            {t('Retry')}
          </Button>
        </DialogActions>
      </LiftedDialog>
    </div>
  )
}

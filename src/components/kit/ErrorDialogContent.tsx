/*
 * A dialog body with the error picture as default; an `icon` among the props replaces it.
 */
import { DialogContent, type DialogContentProps } from './DialogContent'
import { ErrorPicture } from './StatusPicture'

export function ErrorDialogContent(props: DialogContentProps) {
  return <DialogContent icon={<ErrorPicture />} {...props} />
}

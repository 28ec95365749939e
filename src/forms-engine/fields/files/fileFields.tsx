import type { List } from 'immutable'
import type { FieldProps } from '../../FieldProps'
import { FileUpload, type FileValue } from './FileUpload'

export const FileField = (props: FieldProps<List<FileValue>>) => <FileUpload {...props} multiple />

export const ImageField = (props: FieldProps<List<FileValue>>) => <FileUpload {...props} multiple image />

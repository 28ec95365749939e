import type { List } from 'immutable'
import type { FieldProps } from '../../FieldProps'
import { FileUpload, type FileValue } from './FileUpload'

type Props = FieldProps<List<FileValue>>

const takesSeveral = ({ metadata }: Props) => metadata.max_count !== 1

export const FileField = (props: Props) => <FileUpload {...props} multiple={takesSeveral(props)} />

export const ImageField = (props: Props) => <FileUpload {...props} multiple={takesSeveral(props)} image />

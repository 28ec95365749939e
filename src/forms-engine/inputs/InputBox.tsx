import type { ReactNode } from 'react'
import { classNames } from '#/components/kit/classNames'
import './InputBox.css'

interface InputBoxProps {
  label?: string | null
  hasError: boolean
  /** What is seen in a text area, which grows with it. */
  lines?: string
  /** One of the browser's own inputs. */
  children: ReactNode
}

/** Looks like the older kit's text field, at a tenth of its work: a form may have hundreds. */
export const InputBox = ({ label, hasError, lines, children }: InputBoxProps) => (
  <label
    className={classNames('input-box', hasError && 'wrong', !!label && 'labelled')}
    data-lines={lines === undefined ? undefined : `${lines} `}
  >
    {children}
    {label && <span className="input-box-label">{label}</span>}
  </label>
)

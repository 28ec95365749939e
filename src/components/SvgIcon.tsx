import type { ComponentProps } from 'react'
import { classNames } from '#/components/kit/classNames'
import './SvgIcon.css'

interface SvgIconProps extends ComponentProps<'svg'> {
  /** Of the kit's set, as text or as an address that holds it. */
  picture: string
}

/** What is inside the one `<svg>` of a picture; all of the set are drawn on the same ground. */
const shapesOf = (picture: string) => picture.slice(picture.indexOf('>') + 1, picture.lastIndexOf('<'))

/** A picture as large as the text around it, without the kit's element: a list may show thousands. */
export const SvgIcon = ({ picture, className, ...svg }: SvgIconProps) => (
  <svg
    {...svg}
    viewBox="0 0 512 512"
    className={classNames('icon', className)}
    aria-hidden="true"
    dangerouslySetInnerHTML={{ __html: shapesOf(picture) }}
  />
)

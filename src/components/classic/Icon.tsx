import { textColors, type TextColor, type TextSizeName } from '#/foundation/theme'
import { SvgIcon } from '../SvgIcon'
import { iconPictures, type IconName } from './iconPictures'

/** In rem of 8 px. */
const iconSizes: Record<TextSizeName, number> = {
  small: 2,
  medium: 2.5,
  large: 3,
  xlarge: 4,
  xxlarge: 6,
  ultra: 10,
}

export interface IconProps {
  name: IconName
  /** A size name, or a number of rem. */
  size?: TextSizeName | number
  color?: TextColor
  className?: string
  dataTestId?: string
  onClick?: () => void
}

/** A picture of the app's own set, by name. */
export const Icon = ({ name, size = 'large', color, className, dataTestId, onClick }: IconProps) => (
  <SvgIcon
    picture={iconPictures[name]}
    className={className}
    style={{
      fontSize: `${typeof size === 'number' ? size : iconSizes[size]}rem`,
      color: color && textColors[color],
    }}
    data-testid={dataTestId}
    onClick={onClick}
  />
)

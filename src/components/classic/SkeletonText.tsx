import { tss, type TextSizeName } from '#/foundation/theme'

export interface SkeletonTextProps {
  /** The size of the text that it stands for. */
  height?: TextSizeName
  width?: 'wide' | 'short'
  /** Moves the block up by so many spacing units, as it does the text. */
  bump?: number
}

/** Takes the place of one line of `Typography`. */
export function SkeletonText({ height = 'large', width = 'wide', bump = 0 }: SkeletonTextProps) {
  const { classes } = useStyles({ height, width, bump })
  return <div className={classes.block} />
}

const useStyles = tss
  .withName('SkeletonText')
  .withParams<Required<SkeletonTextProps>>()
  .create(({ theme, height, width, bump }) => {
    const { lineHeight, paddingTop = 0, paddingBottom = 0 } = theme.typography[height]
    return {
      block: {
        width: width === 'wide' ? '100%' : '50%',
        height: `${lineHeight}rem`,
        marginTop: `${paddingTop - bump}rem`,
        marginBottom: `${paddingBottom}rem`,
        background: theme.palette.brand.gallery,
        borderRadius: 4,
      },
    }
  })

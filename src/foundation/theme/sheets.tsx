import type { ComponentType } from 'react'
import { createTss, type CSSObject } from 'tss-react'
import type { AppTheme } from './appTheme'
import { useAppTheme } from './ThemeContext'

/** `const useStyles = tss.create(({ theme }) => ({ root: { … } }))`, then `const { classes, cx } = useStyles()`. */
export const { tss } = createTss({ useContext: () => ({ theme: useAppTheme() }) })

type Sheet<Rule extends string> = Record<Rule, CSSObject>
type SheetOrFunction<Rule extends string> = Sheet<Rule> | ((theme: AppTheme) => Sheet<Rule>)
export type Classes<Rule extends string> = Record<Rule, string>

/** Gives the sheet back, checked. */
export const createStyles = <Rule extends string>(sheet: Sheet<Rule>): Sheet<Rule> => sheet

/**
 * Hands a component the `classes` of its sheet, to wrap it (`withStyles(sheet)(Card)`) or to decorate its class.
 * Classes that a caller gives are added to the component's own.
 */
export function withStyles<Rule extends string>(sheet: SheetOrFunction<Rule>) {
  const useStyles = tss.create(({ theme }) => (typeof sheet === 'function' ? sheet(theme) : sheet))
  return function styled<Props extends { classes: Classes<Rule> }>(Inner: ComponentType<Props>) {
    type Given = Omit<Props, 'classes'> & { classes?: Partial<Classes<Rule>> }
    function Styled({ classes: classesOverrides, ...rest }: Given) {
      const { classes } = useStyles({ classesOverrides }) as unknown as { classes: Classes<Rule> }
      return <Inner {...({ ...rest, classes } as unknown as Props)} />
    }
    Styled.displayName = `Styled(${Inner.displayName ?? Inner.name})`
    return Styled
  }
}

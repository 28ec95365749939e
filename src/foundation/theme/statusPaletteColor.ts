import { appTheme } from '.'

const { brand, caution, error, secondary, common } = appTheme.palette

const groups: [colour: string, names: string[]][] = [
  [brand.mantis.main, ['approved', 'completed', 'confirmed', 'closed-out', 'ok']],
  [caution.main, ['pending', 'warning']],
  [error.main, ['action', 'needs-action', 'declined', 'expired']],
  [secondary.main, ['new']],
]
const colours = new Map(groups.flatMap(([colour, names]) => names.map((name) => [name, colour] as const)))

export function statusPaletteColor(statusName: string): string {
  return colours.get(statusName) ?? common.black
}

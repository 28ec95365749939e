export function SecondaryMenu() {
  return null
}

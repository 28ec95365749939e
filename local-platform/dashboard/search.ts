/** Whether a text holds every word that was searched for, whatever their case. */
export function search(wanted: string | null | undefined): (text: string) => boolean {
  const words = (wanted ?? '').toLowerCase().split(/\s+/).filter(Boolean)
  return (text) => words.every((word) => text.toLowerCase().includes(word))
}

/**
 * The wall-clock time that a text carries, without its offset: "2024-05-01T07:00:00+10:00" reads 07:00, wherever the
 * device is. Texts of this form sort by time as they stand.
 */
export const formatLocalDateTime = (iso: string): string => {
  const seconds = iso.slice(16, 19)
  return iso.slice(0, 16) + (/^:\d\d$/.test(seconds) ? seconds : ':00')
}

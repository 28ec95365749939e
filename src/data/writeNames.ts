/** Everything that people make and send. */
export type WriteName = 'order'

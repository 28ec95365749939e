/**
 * Where the older kit looks for its theme: under its own name, beside nothing else. olderKitTheme.ts puts it in, and
 * comes with the first screen that uses the kit: the start goes without both.
 */
export const olderKitSlot: { $$material?: object } = {}

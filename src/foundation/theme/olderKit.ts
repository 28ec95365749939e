/**
 * Where the older kit looks for its theme: under its own name, beside nothing else. olderKitTheme.ts puts it in;
 * the build loads that file with the first file that uses the kit, so that the start goes without both.
 */
export const olderKit: { $$material?: object } = {}

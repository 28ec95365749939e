export const bundles: Record<string, Record<string, string>> = { English: {}, Spanish: {}, French: {} }

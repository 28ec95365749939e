/** The workers field in a docket template's layout and in its result data. */
export const TemplateFieldIDs = { Workers: 1 } as const

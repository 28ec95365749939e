const requiredSuffix = ' *'

const appendRequiredSuffix = (text: string) => text + requiredSuffix

export const getRequiredTextLabel = <Text extends string | null | undefined>(
  isRequired: boolean | undefined,
  text: Text,
): Text | string => (isRequired && text ? appendRequiredSuffix(text) : text)

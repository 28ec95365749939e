/** The addresses in a text that has commas between them. */
export const getEmailRecipient = (text: string): string[] => text.split(',').map((address) => address.trim())

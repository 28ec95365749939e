/** By the ids that records had on the device: those that the server has given them. No id is ever used twice. */
const adopted = new Map<string, string>()

export const noteAdoptedId = (oldId: string, newId: number | string) => void adopted.set(oldId, String(newId))

/** What is still under way for a record by its old id is meant for the new one. */
export const currentId = (id: number | string): string => adopted.get(String(id)) ?? String(id)

import type { AutocompleteItem, DataManager, QueryParams } from './autocomplete/DataManager'

/** The items of a repeating field ask for the same list all at once: one request answers them. */
export function shareRequests(dataManager: DataManager): DataManager['get'] {
  const running = new Map<string, Promise<AutocompleteItem[]>>()
  return (request: QueryParams) => {
    const key = JSON.stringify(request)
    const answer = running.get(key) ?? dataManager.get(request).finally(() => running.delete(key))
    running.set(key, answer)
    return answer
  }
}

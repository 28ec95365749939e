/**
 * What the whole app stands on has files of its own, this and the kit's: a browser reads them beside the app's own code,
 * and an update that leaves them as they are has less to fetch.
 */
export { ApolloClient, InMemoryCache } from '@apollo/client'
export { DateTime } from 'luxon'
export { makeAutoObservable } from 'mobx'
export { createRoot } from 'react-dom/client'
export { createActor, setup } from 'xstate'

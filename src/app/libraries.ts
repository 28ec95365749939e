/**
 * A file of its own for what the whole app stands on: a browser reads it beside the app's own code, and an update that
 * leaves it as it is has less to fetch.
 */
export { ApolloClient, InMemoryCache } from '@apollo/client'
export { DateTime } from 'luxon'
export { makeAutoObservable } from 'mobx'
export { createRoot } from 'react-dom/client'
export { createActor, setup } from 'xstate'

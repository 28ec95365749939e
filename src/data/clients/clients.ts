import { isValidElement } from 'react'
import { RestClient } from './RestClient'

/** Commands: form results, timesheets, allocations. */
export const getCommandClient = () => new RestClient('command', true)

/** Sign-in: no service token yet. */
export const getAuthClient = () => new RestClient('auth')

/** A rendered element, not a text, a number or a component type. */
export const isComponent = isValidElement

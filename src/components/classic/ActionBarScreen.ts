/** The frame of the older forms in a layer of their own: the same frame, its buttons in `ActionBarButtons`. */
export { Screen as ActionBarScreen } from './Screen'

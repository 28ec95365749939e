/*
 * Runs once when the page loads: storage reading, the first screen and both connections are set
 * going before startApp, and React draws Root only when hasScreen resolves.
 */
import { createRoot } from 'react-dom/client'
import { storageService } from '#/offline/storageService'
// Every start needs it: it comes with the app's first file.
import '#/offline/storageStart'
import { connectRooms } from './connectRooms'
import { connectSession } from './connectSession'
import { Root } from './root/Root'
import { loadFirstScreen } from './screens'
import { startApp } from './start/startApp'

storageService.readAhead()
loadFirstScreen()
connectRooms()
connectSession()
const { app, hasScreen } = startApp()
void hasScreen.then(() => createRoot(document.getElementById('root')!).render(<Root app={app} />))

import { createRoot } from 'react-dom/client'
import { connectOlderApis } from '#/data/queryapi/offline/connectOlderApis'
import { connectMutations } from './connectMutations'
import { connectStorage } from './connectStorage'
import { connectFilterForm } from './connectFilterForm'
import { connectFormCards } from './connectFormCards'
import { connectSession } from './connectSession'
import { connectFailedRecords } from './sync/failedRecords'
import { Root } from './root/Root'
import { loadFirstScreen } from './screens'
import { startApp } from './start/startApp'

connectStorage()
loadFirstScreen()
connectOlderApis()
connectMutations()
connectFailedRecords()
connectFilterForm()
connectFormCards()
connectSession()
const { app, hasScreen } = startApp()
void hasScreen.then(() => createRoot(document.getElementById('root')!).render(<Root app={app} />))

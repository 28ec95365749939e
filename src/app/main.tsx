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

connectStorage()
loadFirstScreen()
connectOlderApis()
connectMutations()
connectFailedRecords()
connectFilterForm()
connectFormCards()
connectSession()
// No strict mode: it would start the app twice.
createRoot(document.getElementById('root')!).render(<Root />)

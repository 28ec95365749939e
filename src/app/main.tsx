import { createRoot } from 'react-dom/client'
import { connectStorage } from './connectOffline'
import { connectSession } from './connectSession'
import { connectFailedRecords } from './sync/failedRecords'
import { Root } from './root/Root'

connectStorage()
connectFailedRecords()
connectSession()
// No strict mode: it would start the app twice.
createRoot(document.getElementById('root')!).render(<Root />)

import { createRoot } from 'react-dom/client'
import { connectStorage } from './connectOffline'
import { connectSession } from './connectSession'
import { Root } from './root/Root'

connectStorage()
connectSession()
// No strict mode: it would start the app twice.
createRoot(document.getElementById('root')!).render(<Root />)

import { createRoot } from 'react-dom/client'
import { Root } from './root/Root'

// No strict mode: it would start the app twice.
createRoot(document.getElementById('root')!).render(<Root />)

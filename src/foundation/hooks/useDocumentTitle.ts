import { useEffect } from 'react'
import { t } from '#/foundation/texts/translator'

/** The page's name in the browser's tab, and for those who hear the screen. */
export function useDocumentTitle(title = 'Quorvane'): void {
  const text = t('root title', title)
  useEffect(() => {
    document.title = text
  }, [text])
}

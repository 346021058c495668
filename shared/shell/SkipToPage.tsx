import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

/** The first stop of the Tab key: past the navigation, to what the page is about. */
export function SkipToPage() {
  const { t } = useTranslation()
  const skip = () => {
    const page = document.querySelector('main')
    if (!page) return
    page.tabIndex = -1
    page.focus()
  }
  return (
    <span className="fixed start-2 top-2 z-popover not-focus-within:sr-only">
      <Button variant="primary" onClick={skip}>
        {t('nav:skip', 'Skip to page')}
      </Button>
    </span>
  )
}

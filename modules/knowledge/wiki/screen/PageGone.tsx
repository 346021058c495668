import { ArrowLeft, FileX2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { wikiAddress } from '~/modules/knowledge/wiki/pages'

/** Where a link leads to a page that is gone, or for others. */
export function PageGone() {
  const { t } = useTranslation('kb')
  const navigate = useNavigate()
  return (
    <EmptyState
      icon={FileX2}
      title={t('wiki.pageGone', 'This page can’t be found')}
      text={t('wiki.pageGoneText', 'It was deleted, or you may not open it')}
      actions={
        <Button icon={ArrowLeft} variant="primary" onClick={() => void navigate(wikiAddress)}>
          {t('wiki.toWiki', 'Go to the wiki')}
        </Button>
      }
    />
  )
}

import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { KnowledgeSetup } from './KnowledgeSetup'

/** The setup for those who want to go through it once more. Folders that are there stay. */
export function SetupScreen() {
  const { t } = useTranslation('kb')
  const navigate = useNavigate()
  return (
    <Page title={t('setup.page', 'Set up Knowledge')}>
      <KnowledgeSetup onDone={() => void navigate('/intelligence/kb')} />
    </Page>
  )
}

import { FileWarning, FileX2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

/** Nothing is made of a template that is not there, or that has no content which can be read. */
export function MissingTemplate({ isThere = false }: { isThere?: boolean }) {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  return (
    <OpeningEditor>
      <EmptyState
        icon={isThere ? FileWarning : FileX2}
        title={
          isThere
            ? t('templates:unreadable', 'This template cannot be read')
            : t('noTemplate', 'This template does not exist')
        }
        text={
          isThere
            ? t('templates:unreadableText', 'It has no content that a design could begin with.')
            : t('noTemplateText', 'It was deleted or belongs to another workspace.')
        }
        actions={
          <Button onClick={() => void navigate('/create/templates')}>
            {t('templates:chooseAnother', 'Choose another template')}
          </Button>
        }
      />
    </OpeningEditor>
  )
}

import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { projectKinds } from '~/modules/create/services/projectKinds'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

/** A page with an edge is no whiteboard: until there is one, nothing is begun in its name. */
export function MissingWhiteboard() {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  return (
    <OpeningEditor>
      <EmptyState
        icon={projectKinds.whiteboard.icon}
        title={t('noWhiteboard', 'Whiteboards cannot be started yet')}
        text={t('noWhiteboardText', 'There is no editor for them yet. You can draw on the pages of a design.')}
        actions={<Button onClick={() => void navigate('/create')}>{t('beginOtherwise', 'Start another way')}</Button>}
      />
    </OpeningEditor>
  )
}

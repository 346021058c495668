import { ManagersOnly } from '~/modules/create/templates/ManagersOnly'
import { TemplateManager } from './TemplateManager'

/** Where templates are kept in order, for those whose task that is. */
export const ManageTemplatesScreen = () => (
  <ManagersOnly>
    <TemplateManager />
  </ManagersOnly>
)

/*
 * Describes newsletters, which also go by the name `email`.
 */
import type { KindOfProject } from '~/backend/functions/create/projects/projectKinds'

const newsletter: KindOfProject = { table: 'workspace_newsletter_projects', otherNames: ['email'] }
export default newsletter

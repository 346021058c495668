import type { KindOfProject } from '~/backend/functions/create/projects/projectKinds'

const website: KindOfProject = { table: 'workspace_website_projects', otherNames: ['html'] }
export default website

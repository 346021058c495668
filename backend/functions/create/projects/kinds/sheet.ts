/*
 * Describes spreadsheets as a personal kind with another name.
 */
import type { KindOfProject } from '~/backend/functions/create/projects/projectKinds'

const sheet: KindOfProject = { table: 'spreadsheets', otherNames: ['spreadsheet'], isPersonal: true }
export default sheet

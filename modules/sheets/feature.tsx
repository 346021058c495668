/*
 * Tells the rest of the app about sheets in one object: routes, editor addresses, export forms,
 * the entry for creating one, help and records. Screens, exports and help stand behind functions
 * with a dynamic import, so their code is fetched when one is called and not along with this
 * object.
 */
import { FileText, Table2 } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * Without the encoding, an id with & or # in it would be cut off there.
 */
const address = (id: string) => `/create/sheet?id=${encodeURIComponent(id)}`

export default feature({
  routes: [
    {
      path: '/create/sheet',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./screen/SheetRoute').then((file) => file.SheetRoute),
    },
    { path: '/create/sheet/projects', screen: () => import('./screen/SheetPages').then((file) => file.SheetList) },
    {
      path: '/create/sheet/shared/:token',
      hasOwnFrame: true,
      isPublic: true,
      screen: () => import('./screen/SheetPages').then((file) => file.SharedSheet),
    },
  ],
  editors: { sheet: '/create/sheet?id=', spreadsheet: '/create/sheet?id=' },
  projects: [
    {
      kinds: ['sheet'],
      forms: [
        { id: 'xlsx', label: text('projects:asWorkbook', 'Spreadsheet (XLSX)'), icon: Table2 },
        { id: 'pdf', label: text('projects:asPdf', 'PDF'), icon: FileText },
        { id: 'csv', label: text('projects:asCsv', 'Table (CSV)'), icon: Table2 },
      ],
      // Resolves to the function itself and not to tables: the caller still has to call it with
      // the id of a project.
      tables: () => import('./export/readTables').then((file) => file.readTables),
      download: () => import('./export/downloadSheets').then((file) => file.downloadSheets),
      shown: () => import('./visitors/SharedSheetPage').then((file) => file.SharedSheetPage),
    },
  ],
  create: [
    {
      order: 105,
      label: text('nav:sheet', 'Sheet'),
      action: text('nav:newSheet', 'New Sheet'),
      icon: Table2,
      href: '/create/sheet',
      appId: 'sheets',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  records: [{ kind: 'sheet', label: text('nav:sheet', 'Sheet'), icon: Table2, href: address }],
})

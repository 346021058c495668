/*
 * Provides the sample workbooks and sheet templates, as table rows and as the JSON files that some
 * of those rows point to. A row holds its content in `data` or names a file in
 * `content_storage_key`, and `files` has to write under exactly that name. Ids and paths both come
 * from the helpers at the top, which keeps the two halves in step.
 */
import { table } from '~/backend/sample/create/projects/pictures'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { boothBudget } from './workbooks/boothBudget'
import { emptyLog, firingLog } from './workbooks/firingLog'
import { priceList } from './workbooks/priceList'
import { stockCount } from './workbooks/stockCount'

/**
 * The ending sets a workbook apart from a template of the same name, as with 'Firing log', which
 * is both.
 */
const idOf = (name: string) => sampleId(`${name}, sheet`)
const logFile = `${halden}/${idOf('Firing log')}/log.json`

const templateId = (name: string) => sampleId(`${name}, sheet template`)
/**
 * The default also steps in for an undefined workspace, so `files` can pass on what a template
 * leaves out and still reach the path that its row names.
 */
const templateFile = (name: string, workspaceId = halden) => `${workspaceId}/${templateId(name)}/template-1.json`
/** What the team begins again and again with, and what every workspace can begin with. */
const templates = [
  { name: 'Price list', by: 'Priya Raman', category: 'sales', tags: ['Prices'], content: priceList },
  { name: 'Firing log', by: 'Aiko Maeda', category: 'studio', tags: ['Kiln'], content: emptyLog },
  {
    name: 'Stock count',
    by: 'Robin Falk',
    category: 'stock',
    tags: ['Inventory'],
    content: stockCount,
    workspace_id: sampleId('Zorvex Templates'),
    scope: 'master',
    use_count: 7,
  },
]

/** Workbooks of the team: prices, all firings, and what a booth costs. */
export default sample({
  rows: (start) => {
    // `daysAgo` tells the last change, and creation lies six days before it: the firing log
    // changed 2 days ago and was made 8 days ago. `more` is spread last, so it could replace a
    // field above it.
    const row = (name: string, by: string, daysAgo: number, more: object) => ({
      id: idOf(name),
      workspace_id: halden,
      name,
      project_type: 'sheet',
      thumbnail_url: table,
      created_by: sampleId(by),
      is_for_team: true,
      created_at: start.at(-daysAgo - 6, '11:05'),
      updated_at: start.at(-daysAgo, '13:30'),
      ...more,
    })
    // In the templates `use_count: 0` stands before `...said`, so the 7 of 'Stock count' wins,
    // while the fields after it can't be overridden. `by` and `content` are taken out first and
    // don't end up as columns.
    return {
      spreadsheets: [
        row('Autumn price list', 'Priya Raman', 9, { data: priceList }),
        row('Firing log', 'Aiko Maeda', 2, { content_storage_key: logFile }),
        row('Fair booth budget', 'Jonas Lind', 21, { data: boothBudget }),
      ],
      design_templates: templates.map(({ by, content, workspace_id = halden, scope = 'tenant', ...said }, at) => ({
        use_count: 0,
        ...said,
        id: templateId(said.name),
        workspace_id,
        scope,
        status: 'published',
        project_type: 'sheet',
        title_en: said.name,
        page_count: content.sheets.length,
        thumbnail_url: table,
        content_storage_key: templateFile(said.name, workspace_id),
        created_by: sampleId(by),
        created_at: start.at(-30 - at, '10:15'),
      })),
    }
  },
  files: (start) => [
    {
      bucket: 'design-content',
      name: logFile,
      type: 'application/json',
      content: JSON.stringify(firingLog(start)),
      by: sampleId('Aiko Maeda'),
    },
    ...templates.map(({ name, by, content, workspace_id }) => ({
      bucket: 'design-content',
      name: templateFile(name, workspace_id),
      type: 'application/json',
      content: JSON.stringify(content),
      by: sampleId(by),
    })),
  ],
})

import { table } from '~/backend/sample/create/projects/pictures'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { boothBudget } from './workbooks/boothBudget'
import { firingLog } from './workbooks/firingLog'
import { priceList } from './workbooks/priceList'

const idOf = (name: string) => sampleId(`${name}, sheet`)
const logFile = `${halden}/${idOf('Firing log')}/log.json`

/** Workbooks of the team: prices, all firings, and what a booth costs. */
export default sample({
  rows: (start) => {
    const row = (name: string, by: string, daysAgo: number, more: object) => ({
      id: idOf(name),
      workspace_id: halden,
      name,
      project_type: 'sheet',
      thumbnail_url: table,
      created_by: sampleId(by),
      created_at: start.at(-daysAgo - 6, '11:05'),
      updated_at: start.at(-daysAgo, '13:30'),
      ...more,
    })
    return {
      spreadsheets: [
        row('Autumn price list', 'Priya Raman', 9, { data: priceList }),
        row('Firing log', 'Aiko Maeda', 2, { content_storage_key: logFile }),
        row('Fair booth budget', 'Jonas Lind', 21, { data: boothBudget }),
      ],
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
  ],
})

/*
 * Sample rows for four share links, one share with an outside buyer and a log of visits. The link
 * ids are worked out first, because the rows, the log and the closing database call all refer to
 * them. Times are given as days and clock times relative to the start that is passed in.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/**
 * The names are taken apart by position, so their order must match the list.
 */
const [press, plates, chart, buyers] = [
  'Link to the shop pictures',
  'Link to the autumn plates',
  'Link to the glazes',
  'Link to the plates for a buyer',
].map(sampleId)

const phone =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 19_2 like Mac OS X) AppleWebKit/605.1.15 Version/19.2 Mobile/15E148 Safari/604.1'
const tablet = 'Mozilla/5.0 (iPad; CPU OS 19_2 like Mac OS X) AppleWebKit/605.1.15 Version/19.2 Safari/604.1'
/**
 * One visit appends a further token to this string, which makes it the agent of another browser.
 */
const chrome =
  'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/142.0 Safari/537.36'
const firefox = 'Mozilla/5.0 (X11; Linux x86_64; rv:146.0) Gecko/20100101 Firefox/146.0'

type Visit = [link: string | undefined, action: string, agent: string | null, day: number, clock: string]

/**
 * Each visit falls after its link was made. The single download of `press` agrees with its
 * `download_count` of 1, so change both together.
 */
const visits: Visit[] = [
  [press, 'viewed', chrome, 0, '07:40'],
  [press, 'downloaded', chrome, 0, '07:42'],
  [plates, 'viewed', phone, -1, '19:15'],
  [chart, 'refused', null, -2, '11:03'],
  [chart, 'viewed', firefox, -2, '11:04'],
  [press, 'viewed', tablet, -4, '20:30'],
  [plates, 'viewed', `${chrome} Edg/142.0`, -6, '09:20'],
]

/** Pictures for the press and for buyers, and who has looked at them. */
export default sample({
  rows: (start) => {
    // Columns common to all four links; `press` adds a folder, the others an asset.
    const link = { workspace_id: halden, created_by: sampleId('Freya Holm') }
    return {
      share_links: [
        {
          ...link,
          id: press,
          folder_id: sampleId('Folder Shop'),
          download_count: 1,
          created_at: start.at(-8, '10:00'),
        },
        { ...link, id: plates, asset_id: sampleId('File Autumn plates'), created_at: start.at(-7, '15:30') },
        { ...link, id: chart, asset_id: sampleId('File Glaze chart 2026'), created_at: start.at(-3, '09:10') },
        { ...link, id: buyers, asset_id: sampleId('File Autumn plates'), created_at: start.at(-2, '13:20') },
      ],
      external_shares: [
        {
          id: sampleId('Autumn plates for a buyer'),
          workspace_id: halden,
          resource_type: 'asset',
          resource_id: sampleId('File Autumn plates'),
          shared_with_email: 'ingrid@nordhem.example',
          permission: 'view',
          message: 'The plates that we talked about',
          shared_by: sampleId('Freya Holm'),
          share_link_id: buyers,
          created_at: start.at(-2, '13:20'),
        },
      ],
      share_link_access_log: visits.map(([share_link_id = '', action, user_agent, day, clock]) => ({
        share_link_id,
        action,
        user_agent,
        created_at: start.at(day, clock),
      })),
    }
  },
  afterwards: async (sql) => {
    // The UUID is random and so differs from run to run. Both ids travel as parameters, not inside
    // the SQL text.
    await sql.query(`select internal.keep_link('file', $1, $2, 'celadon')`, [chart, crypto.randomUUID()])
  },
})

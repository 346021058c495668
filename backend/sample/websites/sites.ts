import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { studioPages } from './sites/haldenSite'

const old = sampleId('Website of the old studio')

/** The sites of the workspace. That of the old studio is from before sites were projects. */
export default sample({
  rows: (start) => ({
    websites: [
      {
        id: sampleId('Website of Halden Ceramics'),
        workspace_id: halden,
        name: 'Halden Ceramics',
        short_id: 'halden',
        status: 'draft',
        settings: {},
        canvas_design_id: sampleId('Halden Ceramics, website'),
        created_by: sampleId('Oskar Nyman'),
        created_at: start.at(-23, '11:05'),
      },
      {
        id: old,
        workspace_id: halden,
        name: 'The old studio',
        short_id: 'old-studio',
        status: 'draft',
        settings: {},
        created_by: sampleId('Maya Okafor'),
        created_at: start.at(-900, '10:20'),
      },
    ],
    website_pages: studioPages.map((page, sort_order) => ({
      id: sampleId(`Page of the old studio ${sort_order}`),
      workspace_id: halden,
      website_id: old,
      sort_order,
      status: 'draft',
      content: { sections: [] },
      ...page,
    })),
  }),
})

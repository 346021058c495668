import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** What goes onto shelves and parcels, in the sizes of the printer in town. */
export default sample({
  rows: (start) => ({
    workspace_custom_sizes: [
      { label: 'Shelf card', width: 90, height: 60, unit: 'mm', by: 'Maya Okafor', daysAgo: 40 },
      { label: 'Parcel slip', width: 4, height: 6, unit: 'in', by: 'Marco Conti', daysAgo: 12 },
    ].map(({ by, daysAgo, ...size }) => ({
      ...size,
      id: sampleId(`Size ${size.label}`),
      workspace_id: halden,
      created_by: sampleId(by),
      created_at: start.at(-daysAgo, '10:15'),
    })),
  }),
})

import { halden, sample, sampleId } from '~/backend/server/samples/sample'

export default sample({
  rows: (start) => ({
    leave_requests: [
      {
        id: sampleId('Freya is away'),
        workspace_id: halden,
        user_id: sampleId('Freya Holm'),
        leave_type: 'annual',
        start_date: start.day(0),
        end_date: start.day(2),
        status: 'approved',
        approved_by: sampleId('Leila Hassan'),
      },
      {
        id: sampleId('Half a day for Bilal'),
        workspace_id: halden,
        user_id: sampleId('Bilal Khan'),
        leave_type: 'annual',
        half_day: true,
        half_day_period: 'afternoon',
        start_date: start.day(4),
        end_date: start.day(4),
        status: 'pending',
      },
    ],
  }),
})

import { halden, sample, sampleId } from '~/backend/server/samples/sample'

export default sample({
  rows: () => ({
    platform_settings: [
      {
        id: sampleId('support workspace'),
        setting_key: 'support_workspace',
        description: 'The workspace whose helpdesk takes reports and requests about the product',
        setting_value: { workspace_id: halden },
      },
    ],
  }),
})

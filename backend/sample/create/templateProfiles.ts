import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const printed = sampleId('Profile Printed matter')
const look = ['styleFill', 'styleFontFamily', 'styleFontSize', 'styleTextStyle', 'move', 'resize', 'delete']

const profiles = [
  {
    id: printed,
    name: 'Printed matter',
    project_perms: {
      design_download: 'restricted',
      design_print: 'restricted',
      design_share: 'deny',
      design_resize: 'deny',
    },
    element_rules: [
      { id: 'logos', selector: { byTag: 'logo' }, permissions: { logo_editContent: 'deny', logo_delete: 'deny' } },
      { id: 'shapes', selector: { byTag: 'shape' }, permissions: { shape_styleFill: 'deny', shape_delete: 'deny' } },
    ],
  },
  {
    id: sampleId('Profile Text only'),
    name: 'Text only',
    project_perms: { locked: true, design_download: 'allow', design_print: 'allow' },
    element_rules: [
      {
        id: 'texts',
        selector: { byTag: 'text' },
        permissions: { text_editContent: 'allow', ...Object.fromEntries(look.map((what) => [`text_${what}`, 'deny'])) },
      },
    ],
  },
]

/** Rules that templates share, one of them used already. */
export default sample({
  rows: (start) => ({
    template_permission_profiles: profiles.map((profile) => ({
      ...profile,
      workspace_id: halden,
      created_by: sampleId('Maya Okafor'),
      default_element_perms: {},
      page_perms: {},
      applies_to: [],
    })),
    template_profile_applications: [
      {
        id: sampleId('Printed matter applied'),
        workspace_id: halden,
        applied_by: sampleId('Maya Okafor'),
        created_at: start.at(-12, '14:20'),
        profile_id: printed,
        profile_version: 1,
        target_template_ids: [sampleId('Box label, plain')],
        merge_mode: 'merge',
        diff_summary: { quickApply: true },
      },
    ],
  }),
})

import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const questions = [
  'Are the kiln doors closed and locked?',
  'Is the extinguisher in its place?',
  'Is the way out free?',
  'Do the gas sensors show green?',
  'Are gloves and goggles there?',
  'Is the floor dry?',
  'Is the ventilation running?',
  'Is the first aid box full?',
  'Are all cables whole?',
]
const sections = [
  { title: 'Kilns', questions: questions.slice(0, 5).map((text, index) => ({ id: `1.${index + 1}`, text })) },
  { title: 'The hall', questions: questions.slice(5).map((text, index) => ({ id: `2.${index + 1}`, text })) },
]
const answers = sections.flatMap((section) =>
  section.questions.map(({ id }) => {
    const isWrong = id === '1.3' || id === '2.3'
    return {
      question_id: id,
      value: isWrong ? 'no' : 'yes',
      ...(isWrong && { note: id === '1.3' ? 'Two pallets stand in front of the door' : 'The box lacks burn gel' }),
      score_awarded: isWrong ? 0 : 1,
      max_score: 1,
    }
  }),
)

const hall = sampleId('Kiln hall')
const checklist = sampleId('Kiln hall checklist')

export default sample({
  rows: (start) => ({
    plotvex_sites: [
      { id: hall, workspace_id: halden, name: 'Kiln hall', site_type: 'factory', city: 'Oslo', country: 'NO' },
      {
        id: sampleId('Safe shop'),
        workspace_id: halden,
        name: 'Shop',
        site_type: 'retail',
        city: 'Oslo',
        country: 'NO',
      },
    ],
    plotvex_inspection_templates: [
      { id: checklist, workspace_id: halden, name: 'Kiln hall, monthly', sections, pass_threshold: 80 },
    ],
    plotvex_inspections: [
      {
        id: sampleId('Last inspection'),
        workspace_id: halden,
        title: 'Kiln hall, monthly',
        template_id: checklist,
        site_id: hall,
        conducted_by: sampleId('Samir Haddad'),
        status: 'completed',
        answers,
        score: 78,
        max_score: 9,
        passed: false,
        completed_at: start.at(-6, '14:00'),
        created_at: start.at(-6, '13:30'),
      },
      {
        id: sampleId('Open inspection'),
        workspace_id: halden,
        title: 'Kiln hall, monthly',
        template_id: checklist,
        site_id: hall,
        conducted_by: sampleId('Maya Okafor'),
        created_at: start.at(0, '08:00'),
      },
    ],
    plotvex_incidents: [
      {
        id: sampleId('Burnt hand'),
        workspace_id: halden,
        incident_number: 'INC-0001',
        title: 'Burn on the hand at kiln 2',
        description: 'The handle was still hot after the firing.',
        severity: 'medium',
        site_id: hall,
        injuries_count: 1,
        immediate_action: 'Cooled under water for twenty minutes',
        status: 'investigating',
        reported_by: sampleId('Tomas Novak'),
        reported_at: start.at(-9, '10:20'),
      },
    ],
    plotvex_actions: [
      {
        id: sampleId('Clear the way out'),
        workspace_id: halden,
        title: 'Keep the way out free of pallets',
        site_id: hall,
        inspection_id: sampleId('Last inspection'),
        assigned_to: sampleId('Marco Conti'),
        due_date: start.day(-2),
      },
      {
        id: sampleId('Handles'),
        workspace_id: halden,
        title: 'Put heat guards on the handles of the kilns',
        site_id: hall,
        incident_id: sampleId('Burnt hand'),
        assigned_to: sampleId('Bilal Khan'),
        due_date: start.day(12),
      },
    ],
    plotvex_training_courses: [
      {
        id: sampleId('Fire course'),
        workspace_id: halden,
        name: 'What to do when it burns',
        duration_minutes: 45,
        is_mandatory: true,
      },
    ],
    plotvex_training_assignments: ['Bilal Khan', 'Tomas Novak', 'Ida Solheim', 'Marco Conti'].map((name, index) => ({
      id: sampleId(`Fire course of ${name}`),
      workspace_id: halden,
      course_id: sampleId('Fire course'),
      user_id: sampleId(name),
      status: index < 3 ? 'completed' : 'assigned',
      due_date: start.day(20),
      completed_at: index < 3 ? start.at(-15 + index, '15:00') : null,
    })),
    plotvex_schedules: [
      {
        id: sampleId('Monthly kiln hall'),
        workspace_id: halden,
        name: 'Kiln hall, monthly',
        template_id: checklist,
        site_id: hall,
        assigned_to: sampleId('Samir Haddad'),
        frequency: 'monthly',
        next_due: start.day(24),
      },
    ],
  }),
})

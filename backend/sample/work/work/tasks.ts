import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/** A day counted from today, with a time where it matters; `null` for whenever. */
type Due = number | [day: number, clock: string] | null
type Row = [
  title: string,
  who: string,
  due: Due,
  state?: 'done' | 'progress' | 'review' | 'blocked' | 'private' | 'urgent',
]

const people: Record<string, string> = {
  maya: 'Maya Okafor',
  jonas: 'Jonas Lind',
  priya: 'Priya Raman',
  samir: 'Samir Haddad',
  aiko: 'Aiko Maeda',
  elin: 'Elin Berg',
  leila: 'Leila Hassan',
  oskar: 'Oskar Nyman',
  nadia: 'Nadia Rossi',
  freya: 'Freya Holm',
  marco: 'Marco Conti',
  bilal: 'Bilal Khan',
  tomas: 'Tomas Novak',
  ida: 'Ida Solheim',
}

const projects: Record<string, Row[]> = {
  'Nordhem launch': [
    ['Agree on the price for three more stores', 'maya', 5, 'urgent'],
    ['Draw the oak shelf for the entrance', 'aiko', 6, 'progress'],
    ['Ask Henrik for the store plans', 'jonas', 1],
    ['Plan deliveries for 14 stores', 'marco', 12],
    ['Photograph the autumn plates', 'freya', 9],
    ['Write the text for the shelf cards', 'priya', 8, 'progress'],
    ['Print 14 sets of shelf cards', 'priya', 16],
    ['Fire the first 400 plates', 'bilal', 11],
    ['Fire the second 400 plates', 'bilal', 25],
    ['Check 40 samples for chips', 'tomas', -3, 'blocked'],
    ['Pack sample boxes for the buyers', 'marco', -6, 'done'],
    ['Choose the carton with the new handle', 'samir', -8, 'done'],
    ['Calculate the margin at the March price', 'elin', [0, '15:00'], 'progress'],
    ['Set up the customer number', 'elin', -12, 'done'],
    ['Train two people for the opening', 'nadia', 30],
    ['Send the care leaflet to the translator', 'priya', -2],
    ['Order 28 metres of oak', 'samir', 4],
    ['Collect what customers ask about the glaze', 'nadia', 14],
    ['Visit the store in Stockholm', 'maya', -16, 'done'],
    ['Prepare the invoice for the first part', 'elin', 20],
  ],
  'Spring fair, Oslo': [
    ['Write the opening words for the fair', 'maya', 6],
    ['Book the van for both days', 'marco', 3],
    ['Choose 60 pieces for the wall', 'aiko', 2, 'review'],
    ['Print badges for the team', 'ida', 3],
    ['Confirm power and water at the booth', 'samir', [0, '11:30'], 'urgent'],
    ['Invite 40 customers for coffee', 'jonas', -1],
    ['Pack the card terminal', 'oskar', 4],
    ['Draw the booth wall in 3 × 2.5 metres', 'freya', -4, 'done'],
    ['Order the booth', 'samir', -60, 'done'],
    ['Set the fair prices', 'oskar', 2, 'progress'],
    ['Plan who stands at the booth when', 'leila', 1],
    ['Make 80 test cups to give away', 'tomas', 4, 'progress'],
    ['Hang the lamps', 'ida', 5],
    ['Post two pictures a day', 'priya', 5],
    ['Collect cards and enter them', 'ida', 8],
    ['Thank everybody who came', 'jonas', 10],
    ['Count what was sold', 'oskar', 9],
    ['Talk to the fair about next year', 'maya', 13],
    ['Find a place to sleep for Aiko', 'leila', -5, 'done'],
    ['Repair the folding table', 'tomas', -2, 'blocked'],
  ],
  'Kiln maintenance': [
    ['Switch kiln 2 off and let it cool', 'bilal', [0, '18:00']],
    ['Change the heating coils of kiln 2', 'bilal', 1],
    ['Measure all three kilns at cone 6', 'tomas', 2],
    ['Replace cracked shelves', 'tomas', 2],
    ['Ask for an offer for new burners', 'samir', -1, 'blocked'],
    ['Clean the air vents', 'ida', 1],
    ['Write down the new firing curve', 'bilal', 3],
    ['Order kiln wash, 10 kg', 'marco', -3, 'done'],
    ['Check the fire extinguishers', 'leila', 7],
    ['Renew the safety signs', 'ida', 7],
    ['Book the yearly inspection', 'samir', 21],
    ['Repaint the floor lines', 'tomas', null],
  ],
  'A second shop': [
    ['Look at the corner room in Moss', 'maya', 9],
    ['Compare three rents', 'elin', 14],
  ],
}

/** Without a project. The first ones are what Home shows of Maya's. */
const others = (month: string): Row[] => [
  ['Send glaze samples to Atelier Mori', 'maya', -1],
  [`Approve ${month} payroll`, 'maya', 0],
  ['Order cobalt oxide, 25 kg', 'maya', 4],
  ['Think about a second shop', 'maya', null, 'private'],
  ['Read the new lease', 'samir', 3, 'private'],
  ['Send the receipts of last month', 'jonas', -2],
  ['Answer the school about a visit', 'nadia', 2],
  ['Call the bank about the card reader', 'elin', 1],
]

const workflows: Record<string, { prefix: string; statuses: [name: string, color: string][] }> = {
  Launch: {
    prefix: 'LAU',
    statuses: [
      ['To do', '#6b7280'],
      ['In progress', '#3b82f6'],
      ['Review', '#f59e0b'],
      ['Done', '#22c55e'],
    ],
  },
  Maintenance: {
    prefix: 'MNT',
    statuses: [
      ['Planned', '#6b7280'],
      ['In work', '#3b82f6'],
      ['Tested', '#22c55e'],
    ],
  },
}
const workflowOf = (project: string) => (project === 'Kiln maintenance' ? 'Maintenance' : 'Launch')
const statusId = (workflow: string, name: string) => sampleId(`${workflow}: ${name}`)

export function workflowRows() {
  return {
    task_workflows: Object.entries(workflows).map(([name, { prefix }], index) => ({
      id: sampleId(`Workflow ${name}`),
      workspace_id: halden,
      name,
      prefix,
      sort_order: index,
      is_default: index === 0,
    })),
    task_workflow_statuses: Object.entries(workflows).flatMap(([workflow, { statuses }]) =>
      statuses.map(([name, color], index) => ({
        id: statusId(workflow, name),
        workspace_id: halden,
        workflow_id: sampleId(`Workflow ${workflow}`),
        name,
        color,
        sort_order: index,
        is_done: index === statuses.length - 1,
      })),
    ),
  }
}

export function projectRows(start: SampleStart) {
  const project = (name: string, color: string, days: number) => ({
    id: sampleId(name),
    workspace_id: halden,
    name,
    color,
    workflow_id: sampleId(`Workflow ${workflowOf(name)}`),
    deal_id: name === 'Nordhem launch' ? sampleId('Retail launch, 14 stores') : null,
    due_date: start.day(days),
    created_by: sampleId('Samir Haddad'),
    created_at: start.at(-70, '09:00'),
  })
  const sharing = { audience: 'workspace', enabled_by: sampleId('Samir Haddad') }
  return [
    { ...project('Nordhem launch', '#3B82F6', 45), deadline_sharing: { ...sharing, mode: 'all' } },
    { ...project('Spring fair, Oslo', '#F59E0B', 7), deadline_sharing: { ...sharing, mode: 'mine' } },
    project('Kiln maintenance', '#8B5CF6', 21),
    { ...project('A second shop', '#14B8A6', 90), visibility: 'private', created_by: sampleId('Maya Okafor') },
  ]
}

/** Handed to a bot, whose draft waits for Maya. */
const openingWords = 'Write the opening words for the fair'

/** What the projects ask of their tasks, how tasks hang together, and what people said about them. */
export function taskPartRows(start: SampleStart) {
  const task = (title: string) => sampleId(`Task ${title}`)
  const comment = (title: string, who: string, days: number, clock: string, content: string) => ({
    id: sampleId(`Comment ${content}`),
    workspace_id: halden,
    task_id: task(title),
    content,
    created_by: sampleId(who),
    created_at: start.at(days, clock),
  })
  const plates = 'Fire the first 400 plates'
  const cobalt = 'The cobalt runs a little above 1,240 °C. Stay below that and the edge remains white.'
  return {
    project_custom_fields: [
      {
        id: sampleId('Field glaze'),
        workspace_id: halden,
        project_id: sampleId('Nordhem launch'),
        field_key: 'glaze',
        field_label: 'Glaze',
        field_type: 'select',
        options: ['Cobalt', 'Oat', 'Fjord'].map((label) => ({ value: label.toLowerCase(), label })),
      },
    ],
    project_member_access: [
      {
        id: sampleId('Access to A second shop'),
        workspace_id: halden,
        project_id: sampleId('A second shop'),
        user_id: sampleId('Elin Berg'),
      },
    ],
    hub_task_assignees: [
      { id: sampleId('Helper plates'), workspace_id: halden, task_id: task(plates), user_id: sampleId('Tomas Novak') },
    ],
    hub_task_dependencies: [
      {
        id: sampleId('Samples before plates'),
        workspace_id: halden,
        successor_id: task(plates),
        predecessor_id: task('Check 40 samples for chips'),
        dependency_type: 'blocked_by',
      },
    ],
    hub_task_comments: [
      comment(plates, 'Aiko Maeda', -1, '14:20', cobalt),
      comment(
        plates,
        'Bilal Khan',
        0,
        '08:40',
        'The first 200 go in tonight, as soon as Tomas has checked the samples.',
      ),
      comment(
        'Ask Henrik for the store plans',
        'Jonas Lind',
        0,
        '08:55',
        `@[Maya Okafor](${sampleId('Maya Okafor')}) Henrik sends them once the March price is agreed.`,
      ),
    ],
    task_delegations: [
      {
        id: sampleId('Draft of the opening words'),
        workspace_id: halden,
        task_id: task(openingWords),
        bot: 'Zorvex Social',
        status: 'needs_approval',
        draft: {
          text: 'Good morning, and welcome to our corner of the fair.\n\nEverything here was thrown, glazed and fired within two hundred metres. Pick things up. Turn them over. The marks underneath tell you whose hands they went through.\n\nThe kiln is open at noon.',
        },
        created_by: sampleId('Maya Okafor'),
        created_at: start.at(0, '08:10'),
      },
    ],
    hub_task_comment_reactions: ['Bilal Khan', 'Tomas Novak'].map((who) => ({
      id: sampleId(`Thumb ${who}`),
      workspace_id: halden,
      comment_id: sampleId(`Comment ${cobalt}`),
      user_id: sampleId(who),
      emoji: '👍',
    })),
  }
}

export function taskRows(start: SampleStart) {
  const month = new Date(start.at(0, '12:00')).toLocaleDateString('en', { month: 'long' })
  const all = [
    ...others(month).map((row) => ({ row, project: null })),
    ...Object.entries(projects).flatMap(([project, rows]) => rows.map((row) => ({ row, project }))),
  ]
  return all.map(({ row: [title, who, due, state], project }, index) => {
    const day = Array.isArray(due) ? due[0] : due
    const isLinked = project === 'Nordhem launch' && index % 7 === 1
    return {
      id: sampleId(`Task ${title}`),
      workspace_id: halden,
      title,
      status: statusOf(state),
      priority: state === 'urgent' ? 'high' : 'medium',
      assigned_to: sampleId(people[who]!),
      project_id: project && sampleId(project),
      delegated_to: title === openingWords ? 'Zorvex Social' : null,
      ...pipeline(project, state),
      related_deal_id: isLinked ? sampleId('Retail launch, 14 stores') : null,
      due_date: Array.isArray(due) ? start.at(...due) : due === null ? null : start.day(due),
      due_time_specified: Array.isArray(due),
      due_timezone: Array.isArray(due) ? 'Europe/Oslo' : null,
      is_private: state === 'private',
      custom_fields: title === 'Fire the first 400 plates' ? { glaze: 'cobalt' } : null,
      tags: /shelf/i.test(title) ? ['Shelf'] : null,
      completed_at: state === 'done' ? start.at((day ?? 0) - 1, '15:10') : null,
      sort_order: index,
      created_by: sampleId(people[who]!),
      created_at: start.at(-20 - (index % 30), '10:30'),
    }
  })
}

const statusOf = (state: Row[3]) =>
  state === 'done' || state === 'blocked' ? state : state === 'progress' || state === 'review' ? 'in_progress' : 'todo'

/** Where a task stands among the statuses of its project. */
function pipeline(project: string | null, state: Row[3]) {
  if (!project) return { workflow_id: null, workflow_status_id: null }
  const workflow = workflowOf(project)
  const names = workflows[workflow]!.statuses.map(([name]) => name)
  const place = state === 'done' ? names.length - 1 : state === 'review' ? 2 : state === 'progress' ? 1 : 0
  return { workflow_id: sampleId(`Workflow ${workflow}`), workflow_status_id: statusId(workflow, names[place]!) }
}

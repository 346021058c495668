import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type KeyResult = [title: string, health: string, project?: string]

const objectives: { title: string; health: string; by: string; keyResults: KeyResult[] }[] = [
  {
    title: 'Halden is on the shelves of Nordhem Living',
    health: 'at_risk',
    by: 'Maya Okafor',
    keyResults: [
      ['14 stores sell the autumn glazes', 'at_risk', 'Nordhem launch'],
      ['Every store is delivered within five days', 'on_track', 'Nordhem launch'],
      ['Fewer than 1 in 100 plates arrive chipped', 'on_track'],
    ],
  },
  {
    title: 'The kilns keep up with what we sell',
    health: 'on_track',
    by: 'Samir Haddad',
    keyResults: [
      ['Both kilns fire four times a week', 'on_track', 'Kiln maintenance'],
      ['No firing is lost to a fault', 'on_track', 'Kiln maintenance'],
    ],
  },
]

/** The quarter in which the sample begins. */
function quarterOf(start: SampleStart) {
  const day = new Date(start.at(0, '12:00'))
  const quarter = Math.floor(day.getUTCMonth() / 3)
  const starts_on = new Date(Date.UTC(day.getUTCFullYear(), quarter * 3, 1)).toISOString().slice(0, 10)
  return { id: sampleId('Quarter'), workspace_id: halden, name: `Q${quarter + 1} ${day.getUTCFullYear()}`, starts_on }
}

export default sample({
  rows: (start) => {
    const parts = objectives.flatMap(({ title, by, keyResults }) =>
      keyResults.map(([name, health, project], index) => ({ objective: title, by, name, health, project, index })),
    )
    return {
      hub_okr_cycles: [quarterOf(start)],
      hub_objectives: objectives.map(({ title, health, by }, index) => ({
        id: sampleId(title),
        workspace_id: halden,
        cycle_id: sampleId('Quarter'),
        title,
        health,
        created_by: sampleId(by),
        created_at: start.at(-20, `09:0${index}`),
      })),
      hub_key_results: parts.map(({ objective, by, name, health, index }) => ({
        id: sampleId(name),
        workspace_id: halden,
        objective_id: sampleId(objective),
        title: name,
        health,
        created_by: sampleId(by),
        created_at: start.at(-20, `09:1${index}`),
      })),
      hub_okr_project_links: parts.flatMap(({ by, name, project }) =>
        project
          ? {
              id: sampleId(`${name} in ${project}`),
              workspace_id: halden,
              key_result_id: sampleId(name),
              project_id: sampleId(project),
              created_by: sampleId(by),
            }
          : [],
      ),
    }
  },
})

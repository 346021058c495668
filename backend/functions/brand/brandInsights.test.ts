/*
 * These tests fill a workspace with templates, projects and events and compare what the insight
 * queries make of them. The figures come from two sources: today is counted straight from the
 * events, while earlier days count only once they have been summed up. The first test therefore
 * reads the same numbers before and after summing, then again with saved costs. The second checks
 * which events the placing of brand colours leaves behind, and that they keep closed names to
 * themselves.
 */
import { expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const day = 86_400_000
/**
 * The day in UTC, as YYYY-MM-DD, whatever the time zone of the machine.
 */
const dayOf = (moment: number) => new Date(moment).toISOString().slice(0, 10)

it('counts what people do with templates, projects and files, whole days from their sums and today as it goes', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  const template = { id: crypto.randomUUID(), workspace_id: workspaceId, scope: 'tenant', project_type: 'design' }
  await client
    .from('design_templates')
    .insert({ ...template, name: 'Poster', status: 'published' })
    .throwOnError()
  const shelf = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Board' }
  await client.from('workspace_template_collections').insert(shelf).throwOnError()
  // The group's id is made up, so nobody here belongs to it and the collection is closed to the
  // members.
  const group = { workspace_id: workspaceId, collection_id: shelf.id, group_id: crypto.randomUUID() }
  await client.from('template_collection_visibility_groups').insert(group).throwOnError()
  // Its category is the collection's name, which puts it behind the same group. The figures below
  // count one template, not two.
  await client
    .from('design_templates')
    .insert({ ...template, id: crypto.randomUUID(), name: 'Takeover', category: 'Board', status: 'published' })
    .throwOnError()
  // A project begun from the template is a use of it as well, beside the calls of
  // count_template_use.
  const project = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Fair', source_template_id: template.id }
  await client.from('workspace_design_projects').insert(project).throwOnError()
  await client.rpc('note_project_act', { project: project.id, act: 'printed' }).throwOnError()
  for (const { client: one } of Object.values(people))
    await one.rpc('count_template_use', { p_template_id: template.id }).throwOnError()
  const placed = { workspace_id: workspaceId, module: 'studio', entity_type: 'asset', action: 'asset_downloaded' }
  await client
    .from('analytics_events')
    .insert(Array.from({ length: 3 }, () => ({ ...placed, entity_id: '', metadata: { name: 'Mark, blue' } })))
    .throwOnError()
  // Anybody may write down an event, and what it names is not always an id.
  const odd = { ...placed, action: 'asset_seen', entity_id: '-'.repeat(36) }
  await client.from('analytics_events').insert(odd).throwOnError()

  const read = async () =>
    (await client.rpc('brand_insights', { p_workspace_id: workspaceId, p_days: 7 }).throwOnError()).data[0]
  // The total of 525 is 3 × 150 for two template uses and one project, and 3 × 25 for the three
  // downloads.
  const figures = { templates_used: 2, projects_created: 1, assets_reused: 3, active_users: 2, roi_total: 525 }
  expect(await read()).toMatchObject({ metrics: figures, metrics_before: {}, seats: 2, templates: 1, files: 2 })
  const used = await client.rpc('brand_insight_templates', { p_workspace_id: workspaceId }).throwOnError()
  // Here the count is 3 for two people: one use by each and the project made from the template.
  expect(used.data).toMatchObject([{ template_name: 'Poster', used_count: 3, printed_count: 1, people: 2 }])
  const { data: stored } = await client.from('design_templates').select('use_count').eq('id', template.id).single()
  expect(stored?.use_count).toBe(3)
  const files = await client.rpc('brand_insight_files', { p_workspace_id: workspaceId }).throwOnError()
  // The odd event is listed without a name as Untitled, but it is no download and stays out of the
  // three reused files.
  expect(files.data).toMatchObject([
    { asset_id: 'unknown', asset_name: 'Mark, blue', usage_count: 3 },
    { asset_name: 'Untitled', usage_count: 1 },
  ])

  // Three days ago the same happened. It counts once that day is summed up, and as often as that is done.
  const { data: events } = await client.from('analytics_events').select().eq('workspace_id', workspaceId).throwOnError()
  // All members read these, and the project or the collection may be closed to them.
  expect(JSON.stringify(events)).not.toMatch(/Fair|Takeover/)
  const earlier = Date.now() - 3 * day
  // Copies of today's events with new ids, which the table needs to take them as rows of their
  // own.
  const former = events.map((event) => ({
    ...event,
    id: crypto.randomUUID(),
    created_at: new Date(earlier).toISOString(),
  }))
  await backendItself().from('analytics_events').insert(former).throwOnError()
  // The copies are in the table but their day has no sums yet, so the figures are still those of
  // today.
  expect((await read())?.metrics).toMatchObject(figures)
  expect(Date.parse((await read())?.updated_at ?? '')).toBeLessThan(earlier)
  // Both calls below vary this request: first the wrong person asks, then the owner asks for a day
  // that is not over.
  const fill = { workspace_id: workspaceId, target_date: dayOf(earlier) }
  expect(await callFunction(people.editor.client, 'generate-analytics-snapshots', fill)).toEqual({ refused: 403 })
  expect(
    await callFunction(client, 'generate-analytics-snapshots', { ...fill, target_date: dayOf(Date.now()) }),
  ).toEqual({ refused: 422 })
  // The job and the call sum up the same day. The second must replace the first, or the uses would
  // come to 6 and not 4.
  await runJobs('sum-up-days')
  await callFunction(client, 'generate-analytics-snapshots', fill)
  // Uses and savings double, but active_users stays 2, because the same two people were there on
  // both days.
  expect((await read())?.metrics).toMatchObject({ templates_used: 4, roi_total: 1050, active_users: 2 })

  // What was saved takes the place of the usual values, less the monthly cost of these days.
  const config = { avg_project_cost_avoided: 100, monthly_platform_cost: 300 }
  const costs = { workspace_id: workspaceId, kind: 'projects', currency: 'EUR', config }
  // 42501 is Postgres's code for missing privileges: an editor may not set the costs.
  expect((await people.editor.client.from('roi_configurations').insert(costs)).error?.code).toBe('42501')
  await client.from('roi_configurations').insert(costs).throwOnError()
  const saved = await read()
  expect(saved?.currency).toBe('EUR')
  // Four uses and two projects make 6 × 100 at the saved value. Six downloads keep the usual 25.
  // The platform's cost for seven days is 300 / 30 × 7 = 70, so the days add up to 680; rounding
  // is why it is only compared closely.
  expect(saved?.saved_by_day.reduce((sum, one) => sum + one, 0)).toBeCloseTo(6 * 100 + 6 * 25 - 70)
})

it('counts what of the brand is placed in projects, and names nothing that lies in a folder for some people', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const folder = { p_id: crypto.randomUUID(), p_workspace_id: workspace_id, p_name: 'Board' }
  // A folder for a group with a made-up id, to which the owner does not belong either.
  await client.rpc('save_brand_folder', { ...folder, p_group_ids: [crypto.randomUUID()] }).throwOnError()
  const palette = { workspace_id, asset_class: 'color_palette', data: { colors: [{ hex: '#112233' }] } }
  // Both palettes hold the same colour, so a single circle in it counts as a use of each.
  const palettes = [
    { ...palette, name: 'Slate', folder_id: null },
    { ...palette, name: 'Takeover', folder_id: folder.p_id },
  ]
  await client.from('brand_hub_assets').insert(palettes).throwOnError()
  const elements = [{ id: 'cup', type: 'circle', fill: '#112233' }]
  const pages = [{ id: 'p1', name: 'Front', width: 800, height: 800, elements }]
  await askProjects(people.owner, 'POST', { id: crypto.randomUUID(), name: 'Cup', workspace_id, pages })
  // Placing a colour writes no event by itself; the job finds it in the saved pages.
  await runJobs('note-uses', new Date(Date.now() + 10_000))
  const placed = client.from('analytics_events').select('name:metadata->>asset_name').eq('action', 'asset_used')
  const { data } = await placed.eq('workspace_id', workspace_id).order('metadata->>asset_name').throwOnError()
  // The use of the closed palette is still counted, with null for its name. Postgres sorts null
  // last, which fixes the order.
  expect(data).toEqual([{ name: 'Slate' }, { name: null }])
})

/*
 * These tests drive the brand-change backend as its users do: people of a fresh team call
 * functions, and the outcome is read back from projects, tables and portals. Calling
 * apply-brand-change only lays down a job. The documents change once runJobs works it off, so each
 * call needs that run before anything can be expected. Likewise, a search by colour is complete
 * only after the note-uses job has gone over what was saved. The tests share the team variable and
 * three helpers that make a design, read its fill and ask for the impact of a colour.
 */
import { beforeEach, expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

/**
 * Replaced before each test, so designs and jobs of one test stay out of the next one's workspace.
 * The helpers read it when called and therefore work only inside a test.
 */
let team: Awaited<ReturnType<typeof newTeam<'owner' | 'auditor'>>>
beforeEach(async () => {
  team = await newTeam('owner', 'auditor')
})

/**
 * The cup always comes first, because fillOf looks at the first element of the first page. The
 * fill serves as the project's name too. Pages go in with the POST, so such a design has no saved
 * version yet and its first change becomes version 1.
 */
async function newDesign(fill: string, others: object[] = [], locked = false) {
  const id = crypto.randomUUID()
  const elements = [{ id: 'cup', type: 'circle', fill, locked }, ...others]
  const page = { id: 'p1', name: 'Front', width: 800, height: 800, elements }
  await askProjects(team.people.owner, 'POST', { id, name: fill, workspace_id: team.workspaceId, pages: [page] })
  return id
}

/**
 * Goes through the projects API instead of the table, so it sees the content that an editor would
 * be given after a change.
 */
async function fillOf(id: string): Promise<string> {
  const project = await askProjects(team.people.owner, 'GET', `?id=${id}`)
  return Object(project).content.pages[0].elements[0].fill
}

/**
 * A refusal comes back as a value with a refused property and does not throw, which is why tests
 * can compare it like any other answer.
 */
const impactOf = async (client: typeof team.people.owner.client, colors: string[], fonts: string[] = []) =>
  callFunction(client, 'brand-asset-impact', { workspaceId: team.workspaceId, colors, fonts })

it('finds designs by a colour, changes them as versions of their own, and takes all of it back', async () => {
  const { owner, auditor } = team.people
  const ids = [await newDesign('#112233'), await newDesign('#112233'), await newDesign('#445566')]
  // Nothing has noted the uses of these new designs yet, and the answer has to admit that it is
  // incomplete.
  expect(await impactOf(owner.client, ['#112233'])).toMatchObject({ truncated: true })
  // The second argument sets the job's clock ten seconds ahead, so that the designs saved a moment
  // ago already lie in its past.
  await runJobs('note-uses', new Date(Date.now() + 10_000))
  // #123 is the short form of #112233. Asking for both must still list each design once: two
  // entries, not four, and without the design in #445566, since an array in toMatchObject has to
  // match in length.
  const found = await impactOf(owner.client, ['#123', '#112233'])
  expect(found).toMatchObject({ truncated: false, designs: [{ can_edit: true }, { can_edit: true }] })
  // An auditor may see what is affected but not change it. The empty object only demands that a
  // second design is listed.
  expect(await impactOf(auditor.client, ['#112233'])).toMatchObject({ designs: [{ can_edit: false }, {}] })
  // Somebody outside the team gets no list at all, not even an empty one.
  expect(await impactOf((await newPerson()).client, ['#112233'])).toHaveProperty('refused')

  // The caller picks the id, which lets the same request be sent again without becoming a second
  // change.
  const change = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Slate', design_ids: ids }
  // The two colours trade places. Replacing them one after the other would turn #112233 into
  // #445566 and straight back again, so each value has to be looked up once, against the old
  // document.
  const colors = { '#112233': '#445566', '#445566': '#112233' }
  expect(await callFunction(auditor.client, 'apply-brand-change', { ...change, colors })).toHaveProperty('refused')
  // Sent twice with one id, as after a lost answer. Were the swap carried out twice, every fill
  // would be back where it began, and the expectation after the job would fail.
  for (let twice = 0; twice < 2; twice++)
    expect(await callFunction(owner.client, 'apply-brand-change', { ...change, colors })).toEqual({ id: change.id })
  await runJobs('apply-brand-change')
  expect(await Promise.all(ids.map(fillOf))).toEqual(['#445566', '#445566', '#112233'])

  // Someone goes on working on the second design after the change, which lets the undo meet newer
  // work.
  const work = { pages: [{ id: 'p1', elements: [{ id: 'cup', type: 'circle', fill: '#000000' }] }] }
  const content_storage_key = `${team.workspaceId}/${ids[1]}/later.json`
  const file = new Blob([JSON.stringify(work)], { type: 'application/json' })
  await owner.client.storage.from('design-content').upload(content_storage_key, file)
  // The change made version 1, so this save builds on 1 and becomes version 2. The file must be in
  // storage before the version that points to it.
  await askProjects(owner, 'PATCH', { id: ids[1], action: 'bump-version', content_storage_key, based_on: 1 })

  // An undo is a job of its own that names the earlier change in place of colours and designs.
  const undo = { id: crypto.randomUUID(), workspace_id: team.workspaceId, undo: change.id }
  await callFunction(owner.client, 'apply-brand-change', undo)
  await runJobs('apply-brand-change')
  // The first and third designs return to their former fills. The second keeps #000000, because
  // taking the change back there would throw away the later save.
  expect(await Promise.all(ids.map(fillOf))).toEqual(['#112233', '#000000', '#445566'])
  const { data } = await owner.client.from('background_jobs').select('status, result').eq('id', undo.id).single()
  // Results stand in the order of design_ids. An undo does not remove version 1 but adds version 2
  // on top of it; the design saved since is reported with the reason it was left.
  expect(data).toMatchObject({ status: 'done', result: [{ after: 2 }, { left: 'saved-since' }, { after: 2 }] })
})

it('leaves a poster alone in which everything is locked, and changes one of which only the ground is', async () => {
  const { owner } = team.people
  const words = { id: 'words', type: 'text', text: 'Cups' }
  // The cup is locked in both posters. They differ only in the words, which are locked in the
  // first and open in the second.
  const design_ids = [
    await newDesign('#112233', [{ ...words, locked: true }], true),
    await newDesign('#112233', [words], true),
  ]
  const change = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Slate', design_ids }
  await callFunction(owner.client, 'apply-brand-change', { ...change, colors: { '#112233': '#445566' } })
  await runJobs('apply-brand-change')
  // One open element is enough for the whole poster to follow, its locked ground included. Only
  // where every element is locked does the fill stay #112233.
  expect(await Promise.all(design_ids.map(fillOf))).toEqual(['#112233', '#445566'])
  const { data } = await owner.client.from('background_jobs').select('result').eq('id', change.id).single()
  // A design that is left alone still gets an entry with its reason, so the list has one result
  // for each design asked for.
  expect(data).toMatchObject({ result: [{ left: 'locked' }, { after: 1 }] })
})

// Each row holds a project type, its stored content and the content expected afterwards. In the
// video the words "Open #112233" must survive while the clip's colour changes, so a plain search
// and replace over the JSON would fail. The website keeps its colour twice, in the editor's styles
// and in the finished css, and both have to move together.
it.each([
  [
    'video',
    { tracks: [{ id: 't', clips: [{ id: 'title', type: 'text', text: 'Open #112233', color: '#112233' }] }] },
    { tracks: [{ id: 't', clips: [{ id: 'title', type: 'text', text: 'Open #112233', color: '#445566' }] }] },
  ],
  [
    'website',
    { gjsProject: { styles: [{ selectors: ['#cup'], style: { color: '#112233' } }] }, css: '#cup{color:#112233}' },
    { gjsProject: { styles: [{ selectors: ['#cup'], style: { color: '#445566' } }] }, css: '#cup{color:#445566}' },
  ],
])('carries a colour into a %s, too', async (project_type, before, after) => {
  const { owner } = team.people
  const { workspaceId } = team
  const id = crypto.randomUUID()
  // Created without content. The document follows as a file, since these types are not made of the
  // pages that newDesign sends.
  await askProjects(owner, 'POST', { id, name: 'Opening', workspace_id: workspaceId, project_type })
  const content_storage_key = `${workspaceId}/${id}/first.json`
  const file = new Blob([JSON.stringify(before)], { type: 'application/json' })
  await owner.client.storage.from('design-content').upload(content_storage_key, file)
  // based_on is null because there is no earlier version to build on. The next save would have to
  // name version 1.
  await askProjects(owner, 'PATCH', { id, action: 'bump-version', content_storage_key, based_on: null })
  await runJobs('note-uses', new Date(Date.now() + 10_000))
  expect(await impactOf(owner.client, ['#112233'])).toMatchObject({ designs: [{ id, follows: true }] })
  const change = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Slate', design_ids: [id] }
  await callFunction(owner.client, 'apply-brand-change', { ...change, colors: { '#112233': '#445566' } })
  await runJobs('apply-brand-change')
  // Compared with toEqual, so anything that the change added, dropped or altered beyond the colour
  // would show.
  expect(Object(await askProjects(owner, 'GET', `?id=${id}`)).content).toEqual(after)
})

it('gives whoever begins with a published template the brand of today', async () => {
  const { owner } = team.people
  // The entries are evaluated from left to right, so the design exists before the template's id is
  // made and used.
  const [design, id] = [await newDesign('#112233'), crypto.randomUUID()]
  // The first call makes the template out of the design, the second publishes it. Publishing needs
  // the template to be there, hence the order.
  await callFunction(owner.client, 'save-template', { id, design_id: design, name: 'Cup card' })
  await callFunction(owner.client, 'save-template', { id, publish: true })
  const colors = { '#112233': '#445566' }
  // A template's id goes into design_ids just as a design's does. The design it was made from is
  // not named here.
  const change = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Slate', design_ids: [id], colors }
  await callFunction(owner.client, 'apply-brand-change', change)
  await runJobs('apply-brand-change')
  const { data } = await owner.client.from('design_templates').select('status, pages').eq('id', id).single()
  // The template has to stay published and carry the new fill in the very pages that a new project
  // starts from, with no second publishing by hand.
  expect(data).toMatchObject({ status: 'published', pages: [{ elements: [{ fill: '#445566' }] }] })
})

it('keeps the files of a replaced typeface for designs that still show it', async () => {
  const { client } = team.people.owner
  const own = { workspace_id: team.workspaceId, name: 'Kiln Sans', family_name: 'Kiln Sans' }
  const { data: family } = await client.from('font_families').insert(own).select('id').single().throwOnError()
  // The old family has a weight of 400 and the new one only 700, so the two files cannot be
  // mistaken for each other in the outcome.
  const file = { family_id: family.id, workspace_id: team.workspaceId, weight: 400, original_file_url: '/kiln.woff2' }
  await client.from('font_variants').insert(file).throwOnError()
  const variants = [{ weight: 700, style: 'normal', stretch: 'normal', url: '/sora.woff2', filename: 'sora.woff2' }]
  // p_id names the family to be replaced. The new typeface gets a row of its own and does not
  // overwrite that one.
  const wish = { p_id: family.id, p_name: 'Sora', p_tags: ['google-fonts'], p_variants: variants }
  // Without throwOnError the client hands the error back as a value. This try comes first, so
  // anything it left behind would spoil the exact list at the end.
  expect((await team.people.auditor.client.rpc('replace_font_family', wish)).error).not.toBeNull()
  await client.rpc('replace_font_family', wish).throwOnError()
  const columns = 'name, is_archived, font_variants(file_url)'
  const { data } = await client.from('font_families').select(columns).order('name').throwOnError()
  // Replacing archives the old family but keeps its file, which designs set in Kiln Sans still
  // need in order to be drawn.
  expect(data).toEqual([
    { name: 'Kiln Sans', is_archived: true, font_variants: [{ file_url: '/kiln.woff2' }] },
    { name: 'Sora', is_archived: false, font_variants: [{ file_url: '/sora.woff2' }] },
  ])
})

it('counts and changes a template that nobody has opened in the editor, and takes that back', async () => {
  const { owner } = team.people
  const id = crypto.randomUUID()
  // The page has no name, unlike those that newDesign makes.
  const pages = [{ id: 'p1', width: 800, height: 800, elements: [{ id: 'cup', type: 'circle', fill: '#112233' }] }]
  const template = {
    id,
    workspace_id: team.workspaceId,
    scope: 'tenant',
    status: 'published',
    project_type: 'design',
    pages,
  }
  const picture = { thumbnail_url: 'data:image/svg+xml,green' }
  // Written straight into the table, so no project stands behind this template, as there would be
  // had save-template made it from a design.
  await owner.client
    .from('design_templates')
    .insert({ ...template, ...picture, name: 'Badge' })
    .throwOnError()
  await runJobs('note-uses', new Date(Date.now() + 10_000))
  // Both flags must be true although the template was never opened: it can be edited and opened as
  // a design.
  const found = { kind: 'template', edited_as: 'design', name: 'Badge', can_edit: true, can_open: true }
  expect(await impactOf(owner.client, ['#112233'])).toMatchObject({ truncated: false, designs: [{ id, ...found }] })
  const change = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Slate', design_ids: [id] }
  await callFunction(owner.client, 'apply-brand-change', { ...change, colors: { '#112233': '#445566' } })
  await runJobs('apply-brand-change')
  // Reads the row afresh on each call, because it is needed both after the change and after the
  // undo.
  const fill = async () => {
    const { data } = await owner.client
      .from('design_templates')
      .select('status, pages, thumbnail_url')
      .eq('id', id)
      .single()
    return data
  }
  expect(await fill()).toMatchObject({ status: 'published', pages: [{ elements: [{ fill: '#445566' }] }] })
  // It is still nobody's project.
  const counted = await owner.client.rpc('count_projects', { p_workspace_id: team.workspaceId }).throwOnError()
  // The change may keep versions for the template, but those must not turn up as a project in the
  // team's count.
  expect(counted.data).toEqual([])
  // The page drew what it has become.
  const drawn = { thumbnail_url: 'data:image/svg+xml,blue' }
  // Stands in for the editor's page, which saves a new thumbnail after a change. It gives the undo
  // a picture to take back.
  await owner.client.from('workspace_design_projects').update(drawn).eq('id', id).throwOnError()
  const undo = { id: crypto.randomUUID(), workspace_id: team.workspaceId, undo: change.id }
  await callFunction(owner.client, 'apply-brand-change', undo)
  await runJobs('apply-brand-change')
  // The undo restores the first thumbnail along with the fill. Otherwise the blue picture would
  // stand for a template that is #112233 again.
  expect(await fill()).toMatchObject({ ...picture, status: 'published', pages: [{ elements: [{ fill: '#112233' }] }] })
})

it('says of a change that the server gave up that it failed', async () => {
  const { client, userId } = team.people.owner
  // The row looks like a finished brand change, but its result is the number 5 where an undo
  // expects a list of designs, so the undo cannot succeed.
  const own = { user_id: userId, workspace_id: team.workspaceId, kind: 'brand_change', title: 'Slate' }
  const { data: broken } = await client
    .from('background_jobs')
    .insert({ ...own, result: 5 })
    .select()
    .single()
    .throwOnError()
  const undo = { id: crypto.randomUUID(), workspace_id: team.workspaceId, undo: broken.id }
  await callFunction(client, 'apply-brand-change', undo)
  // With the clock a year ahead, waiting times between tries cannot hold the job back. The ten
  // runs swallow their errors, since only the status left at the end matters here.
  const inAYear = new Date(Date.now() + 365 * 86_400_000)
  // oxlint-disable-next-line no-await-in-loop -- each try comes after the last
  for (let tried = 0; tried < 10; tried++) await runJobs('apply-brand-change', inAYear).catch(() => {})
  const { data } = await client.from('background_jobs').select('status').eq('id', undo.id).single()
  // A job that gave up must not stay waiting or running for good, or whoever asked for it would
  // never learn the outcome.
  expect(data).toEqual({ status: 'failed' })
})

it('leads gradients, text styles and combinations after a colour of their kit, and portals where the team says so', async () => {
  const { client } = team.people.owner
  const workspace_id = team.workspaceId
  // The same colour with the same id goes into the combination and the kit; the id is what ties
  // the two together.
  const clay = { id: 'clay', name: 'Clay', hex: '#112233' }
  // Gives two stops, #112233 at 0 and #ffffff at 100. They hold bare values without the id of the
  // colour.
  const stops = [clay.hex, '#ffffff'].map((color, at) => ({ color, position: at * 100 }))
  const combination = { id: crypto.randomUUID(), workspace_id, name: 'Evening', asset_class: 'color_combination' }
  await client
    .from('brand_hub_assets')
    .insert({ ...combination, data: { colors: [clay] } })
    .throwOnError()
  // The colour sits in the kit three times: as a swatch with an id, as a gradient stop and as the
  // colour of a heading.
  const kit = await client
    .from('brand_kits')
    .insert({
      workspace_id,
      name: 'Kiln',
      colors: [clay, { id: 'glow', type: 'gradient', stops }],
      texts: { h1: { color: clay.hex } },
    })
    .select('id')
    .single()
    .throwOnError()
  const kitId = kit.data.id
  // Creates a portal and publishes it at once, so it keeps showing the kit as it was at that
  // moment until it is published anew.
  const portal = async (slug: string, brand_kit_id: string | null) => {
    const id = crypto.randomUUID()
    const p_values = { name: slug, slug, portal_type: 'brand', audience_mode: 'public', brand_kit_id }
    await client.rpc('create_portal', { p_workspace_id: workspace_id, p_id: id, p_values, p_zones: [] }).throwOnError()
    await callFunction(client, 'publish-portal', { portal_id: id })
    return id
  }
  // Part of the workspace id makes the links differ from run to run, because a link has to find
  // one portal among those of all teams.
  const slugs = ['press', 'partners'].map((name) => `${name}-${workspace_id.slice(0, 8)}`)
  const [press, ahead] = [await portal(slugs[0]!, kitId), await portal(slugs[1]!, kitId)]
  // Marks the second portal as having edits that its team has not published, which a brand change
  // must respect.
  await client
    .from('portals')
    .update({ settings: { has_unpublished_changes: true } })
    .eq('id', ahead)
    .throwOnError()
  // The edit names the colour by its id and gives only the new value. The backend has to find the
  // old value and its copies itself.
  const edit = { action: 'update_color', targetId: 'clay', hexValue: '#445566' }
  await callFunction(client, 'brand-kits-api', { action: 'update', workspace_id, id: kitId, edits: [edit] })
  const { data: changed } = await client.from('brand_kits').select('colors, texts').single().throwOnError()
  // The gradient stop and the heading follow although they hold only the hex value. The white stop
  // shows that other colours stay.
  expect(changed).toMatchObject({
    colors: [{ hex: '#445566' }, { stops: [{ color: '#445566' }, { color: '#ffffff' }] }],
    texts: { h1: { color: '#445566' } },
  })
  const { data: evening } = await client.from('brand_hub_assets').select('data').eq('id', combination.id).single()
  expect(evening).toMatchObject({ data: { colors: [{ hex: '#445566' }] } })

  // Asks for the old colour, which the kit no longer has. Both portals are found because their
  // published state still shows it; only the one without open edits would follow.
  const { designs } = Object(await impactOf(client, ['#112233']))
  const followers = designs.map(({ id, follows }: { id: string; follows: boolean }) => ({ id, follows }))
  expect(followers).toEqual(
    expect.arrayContaining([
      { id: press, follows: true },
      { id: ahead, follows: false },
    ]),
  )
  // Reads the portal through its public link, so it tells what visitors see and not what the kit
  // says.
  const shown = async () => {
    const page = await callFunction(client, 'read-public-portal', { action: 'view', link: slugs[0] })
    return Object(page).kit.colors[0].hex
  }
  expect(await shown()).toBe('#112233')
  // There are no colours in this request: a portal takes them from its kit, which has changed
  // already.
  const change = { id: crypto.randomUUID(), workspace_id, name: 'Clay', design_ids: [], portal_ids: [press, ahead] }
  await callFunction(client, 'apply-brand-change', change)
  await runJobs('apply-brand-change')
  expect(await shown()).toBe('#445566')
  const { data: job } = await client.from('background_jobs').select('result').eq('id', change.id).single()
  expect(job).toMatchObject({
    result: [
      { id: press, after: 1 },
      { id: ahead, left: 'unpublished' },
    ],
  })
  // Undoing brings back what the portal showed before, independent of the kit's present colour.
  await callFunction(client, 'apply-brand-change', { id: crypto.randomUUID(), workspace_id, undo: change.id })
  await runJobs('apply-brand-change')
  expect(await shown()).toBe('#112233')

  // Whoever names what belongs to others changes nothing, and reads no names.
  const others = await newTeam('owner')
  // Spread over the first change, this swaps the id and the workspace but keeps the portal ids,
  // which belong to the other team.
  const theirs = { id: crypto.randomUUID(), workspace_id: others.workspaceId }
  await callFunction(others.people.owner.client, 'apply-brand-change', { ...change, ...theirs })
  await runJobs('apply-brand-change')
  // The query is only built here. It is sent when awaited on the next line.
  const told = others.people.owner.client.from('background_jobs').select('result').eq('id', theirs.id).single()
  // Ids from another workspace are answered as if they no longer existed, with an empty name, so
  // the answer does not reveal what they are called.
  expect((await told).data?.result).toEqual([press, ahead].map((id) => ({ id, name: '', left: 'gone' })))
})

it('tells which published pages visitors still see as they were, and which planned mails leave so', async () => {
  const { owner } = team.people
  const workspace_id = team.workspaceId
  // The sites are set up side by side, yet Promise.all keeps their order: sites[0] is the shop and
  // sites[1] the blog.
  const sites = await Promise.all(
    ['Shop', 'Blog'].map(async (name) => {
      const id = crypto.randomUUID()
      await askProjects(owner, 'POST', { id, name, workspace_id, project_type: 'website' })
      const content_storage_key = `${workspace_id}/${id}/first.json`
      const file = new Blob([JSON.stringify({ css: '#cup{color:#112233}' })], { type: 'application/json' })
      await owner.client.storage.from('design-content').upload(content_storage_key, file)
      await askProjects(owner, 'PATCH', { id, action: 'bump-version', content_storage_key, based_on: null })
      const siteId = crypto.randomUUID()
      const address = `${name}-${id.slice(0, 8)}`.toLowerCase()
      const site = { p_id: siteId, p_workspace_id: workspace_id, p_name: name, p_subdomain: address, p_design_id: id }
      await owner.client.rpc('create_website', site).throwOnError()
      // Handed back with the id, so that the test can publish a later version of one site alone.
      const publish = (version: number) =>
        callFunction(owner.client, 'publish-website', {
          website_id: siteId,
          publication: crypto.randomUUID(),
          version,
          language: 'en',
          pages: [{ slug: '', document: '<p>Cups</p>' }],
          frame: '',
        })
      // The file saved above is version 1, and that is what goes live.
      expect(await publish(1)).toEqual({ subdomain: address })
      return { id, publish }
    }),
  )
  const film = { id: crypto.randomUUID(), name: 'Opening' }
  await askProjects(owner, 'POST', { ...film, workspace_id, project_type: 'video' })
  const film_key = `${workspace_id}/${film.id}/first.json`
  const clips = { tracks: [{ id: 't', clips: [{ id: 'title', type: 'text', text: 'Open', color: '#112233' }] }] }
  const content = new Blob([JSON.stringify(clips)], { type: 'application/json' })
  await owner.client.storage.from('design-content').upload(film_key, content)
  await askProjects(owner, 'PATCH', {
    id: film.id,
    action: 'bump-version',
    content_storage_key: film_key,
    based_on: null,
  })
  // The film counts as exported in 1970, before any version of it, so the exported file cannot
  // contain the change.
  const exported = { shared_film: 'opening.mp4', shared_film_at: new Date(0).toISOString() }
  await backendItself().from('video_projects').update(exported).eq('id', film.id).throwOnError()
  const mail = { workspace_id, name: 'Spring', audience: 'everyone', subject: 'Cups', from_email: '' }
  // Two traps for the font search: Lora stands between encoded quotes, and the word
  // "international" begins like the typeface Inter without using it.
  const html_content = '<p style="color:#112233;font-family:&quot;Lora&quot;,serif">Cups of international makers</p>'
  const { data: campaign } = await owner.client
    .from('hub_email_campaigns')
    .insert({ ...mail, html_content })
    .select('id')
    .single()
    .throwOnError()
  const planned = () => impactOf(owner.client, ['#112233'])
  // A mail that nobody has planned is not listed, though its html has the colour.
  expect(Object(await planned()).designs).not.toContainEqual(expect.objectContaining({ id: campaign.id }))
  // Built here and sent by the await on the next line.
  const plan = backendItself().from('hub_email_campaigns').update({ status: 'scheduled' })
  await plan.eq('id', campaign.id).throwOnError()
  // follows is false because a brand change does not rewrite a planned mail. It is listed so that
  // people know it will leave in the old colour.
  const leaving = { id: campaign.id, name: 'Spring', edited_as: 'campaign', follows: false }
  expect(Object(await planned()).designs).toContainEqual(expect.objectContaining(leaving))
  const wearing = async (font: string) => Object(await impactOf(owner.client, [], [font])).designs
  // Lora finds the mail alone. Inter finds nothing, so fonts are read from the styles and not from
  // the words.
  expect([await wearing('Lora'), await wearing('Inter')]).toEqual([[expect.objectContaining(leaving)], []])

  const change = {
    id: crypto.randomUUID(),
    workspace_id,
    name: 'Slate',
    design_ids: [...sites, film].map(({ id }) => id),
  }
  // All three documents stand at version 1 and go to version 2, while what is published still
  // shows version 1.
  await callFunction(owner.client, 'apply-brand-change', { ...change, colors: { '#112233': '#445566' } })
  await runJobs('apply-brand-change')
  // The page of whoever changed it publishes what it can.
  await sites[0]!.publish(2)
  // The clock is ten minutes ahead, past the time that is left for publishing before the news is
  // written.
  await runJobs('tell-of-brand-change', new Date(Date.now() + 10 * 60_000))
  const { data: news } = await owner.client.from('notifications').select('message, link').eq('type', 'brand_change')
  // All three were updated and the shop was published above, which leaves the blog and the film.
  // The exact list also shows that one change brings one notification.
  expect(news).toEqual([
    { message: '3 updated. Still to be published: Blog, Opening', link: `/brand/hub?change=${change.id}` },
  ])

  // Visitors have seen the change in the shop alone.
  const back = { id: crypto.randomUUID(), workspace_id, undo: change.id }
  await callFunction(owner.client, 'apply-brand-change', back)
  await runJobs('apply-brand-change')
  await runJobs('tell-of-brand-change', new Date(Date.now() + 10 * 60_000))
  const told = owner.client.from('notifications').select('message').eq('link', `/brand/hub?change=${back.id}`)
  // The undo turns the picture round. The shop went live in #445566 and now lags behind its
  // design, while the blog and the film never left #112233 and match theirs again.
  expect((await told).data).toEqual([{ message: '3 updated. Still to be published: Shop' }])
})

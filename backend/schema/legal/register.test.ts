import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'

const dayIn = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
/** The same day of the month, so many months away. */
function monthsFromNow(months: number): string {
  const day = new Date()
  day.setUTCDate(1)
  day.setUTCMonth(day.getUTCMonth() + months)
  return day.toISOString().slice(0, 10)
}

/** A company with a class, a pool of 10,000 and three holders, of whom the editor of the workspace is one. */
async function newRegister() {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'auditor', 'editor', 'viewer')
  const { client } = people.owner
  const [entity_id, classId, poolId] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  const [ase, kari, ola] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  const company = { workspace_id, entity_id }
  await client.from('equity_entities').insert({ id: entity_id, workspace_id, entity_name: 'Vik' }).throwOnError()
  const shareClass = { ...company, id: classId, class_name: 'Common', authorized_shares: 100_000, issued_shares: 77 }
  await client.from('equity_share_classes').insert(shareClass).throwOnError()
  const pool = { ...company, id: poolId, name: 'Team', total_shares_reserved: 10_000, share_class_id: classId }
  await client.from('equity_plans').insert(pool).throwOnError()
  await client
    .from('equity_stakeholders')
    .insert([
      { ...company, id: ase, name: 'Åse', email: null },
      { ...company, id: kari, name: 'Kari', email: people.editor.email.toUpperCase() },
      { ...company, id: ola, name: 'Kari', email: null },
    ])
    .throwOnError()

  const record = (more: object) =>
    client.rpc('record_equity_transaction', {
      p_transaction: { transaction_type: 'issuance', share_class_id: classId, ...more },
    })
  const grant = async (more: object = {}) => {
    const terms = {
      shares_granted: 4800,
      exercise_price: 0.25,
      vesting_schedule: { cliff_months: 12, total_months: 48 },
    }
    const p_grant = { share_class_id: classId, plan_id: poolId, stakeholder_id: kari, ...terms, ...more }
    return (await client.rpc('issue_equity_grant', { p_grant }).throwOnError()).data
  }
  const readGrant = async (id: string) =>
    (await client.from('equity_grants').select().eq('id', id).single().throwOnError()).data
  const totals = async () => {
    const [{ data: one }, { data: plan }] = await Promise.all([
      client
        .from('equity_share_classes')
        .select('issued_shares, shares_granted')
        .eq('id', classId)
        .single()
        .throwOnError(),
      client.from('equity_plans').select('shares_granted').eq('id', poolId).single().throwOnError(),
    ])
    return { issued: one.issued_shares, granted: one.shares_granted, fromPool: plan.shares_granted }
  }
  const held = async () => {
    const lines = client
      .from('cap_table_entries')
      .select('stakeholder_id, shares_owned, is_active')
      .eq('entity_id', entity_id)
    const { data } = await lines.throwOnError()
    return Object.fromEntries(
      data.filter((line) => line.is_active).map((line) => [line.stakeholder_id, line.shares_owned]),
    )
  }
  return { ...company, people, client, classId, poolId, ase, kari, ola, record, grant, readGrant, totals, held }
}

it('keeps ledger, cap table and class in step, tells namesakes apart, and lets nobody sell more than they hold', async () => {
  const { client, ase, kari, ola, record, totals, held } = await newRegister()
  const id = crypto.randomUUID()
  const first = { id, to_stakeholder_id: ase, shares: 1000, price_per_share: 0.25 }
  await record(first).throwOnError()
  await record(first).throwOnError()
  await record({ to_stakeholder_id: ola, shares: 200 }).throwOnError()
  expect(await totals()).toMatchObject({ issued: 1200 })
  expect(await held()).toEqual({ [ase]: 1000, [ola]: 200 })
  const { data: line } = await client.from('equity_transactions').select().eq('id', id).single().throwOnError()
  expect(line).toMatchObject({ total_consideration: 250, price_per_share: 0.25 })

  const sell = (shares: number) =>
    record({ transaction_type: 'transfer', from_stakeholder_id: ase, to_stakeholder_id: kari, shares })
  expect((await sell(1001)).error?.message).toBe('This holder has only 1,000 of these shares')
  const both = await Promise.all([sell(600), sell(600)])
  expect(both.filter(({ error }) => error)).toHaveLength(1)
  expect(await held()).toEqual({ [ase]: 400, [kari]: 600, [ola]: 200 })
  expect((await record({ transaction_type: 'transfer', to_stakeholder_id: kari, shares: 5 })).error).toBeTruthy()

  // A mistake stays, and is taken back once.
  expect((await client.rpc('correct_equity_transaction', { p_id: id })).error).toBeTruthy()
  expect(await held()).toMatchObject({ [ase]: 400 })
  const { data: wrong } = await record({ to_stakeholder_id: ase, shares: 50 }).throwOnError()
  for (const _ of [1, 2]) await client.rpc('correct_equity_transaction', { p_id: wrong }).throwOnError()
  expect(await held()).toMatchObject({ [ase]: 400 })
  expect(await totals()).toMatchObject({ issued: 1200 })
  await client.from('equity_transactions').delete().eq('id', wrong)
  await client.from('equity_transactions').update({ shares: 1 }).eq('id', wrong)
  expect((await client.from('equity_transactions').select('shares').eq('id', wrong).single()).data?.shares).toBe(50)
})

it('lets nobody give away on a day what they had only later, or what they needed since', async () => {
  const { client, ase, kari, ola, record } = await newRegister()
  const sell = (transaction_date: string, shares: number, more: object = {}) =>
    record({
      transaction_type: 'transfer',
      from_stakeholder_id: ase,
      to_stakeholder_id: kari,
      transaction_date,
      shares,
      ...more,
    })
  await record({ to_stakeholder_id: ase, shares: 100, transaction_date: '2024-03-01' }).throwOnError()
  await record({ to_stakeholder_id: ase, shares: 500, transaction_date: '2025-03-01' }).throwOnError()
  const only = (shares: number) => `On that day this holder could give away only ${shares} of these shares`
  expect((await sell('2024-02-29', 1)).error?.message).toBe(only(0))
  expect((await sell('2024-03-01', 101)).error?.message).toBe(only(100))
  await sell('2024-06-01', 70).throwOnError()
  expect((await sell('2024-04-01', 31)).error?.message).toBe(only(30))
  await sell('2025-03-01', 530).throwOnError()
  expect((await record({ to_stakeholder_id: ola, shares: 5, transaction_date: dayIn(3) })).error?.message).toBe(
    'Choose a day that has come',
  )
  // What was taken back is there to be given away again, on its own day.
  const { data: wrong } = await record({ to_stakeholder_id: ola, shares: 9, transaction_date: '2024-01-01' })
  await client.rpc('correct_equity_transaction', { p_id: wrong ?? '' }).throwOnError()
  expect((await sell('2024-02-01', 9, { from_stakeholder_id: ola })).error).toBeTruthy()
  const { data: then } = await client.rpc('shares_on_day', { p_holder_id: kari, p_day: '2024-07-01' }).throwOnError()
  expect(then).toMatchObject([{ shares: 70 }])
})

it('shows no holder below nothing on any day, however the lines are drawn', async () => {
  const { client, entity_id, ase, kari, ola, record } = await newRegister()
  let seed = 7
  const draw = (count: number) => {
    seed = (seed * 48_271) % 2_147_483_647
    return seed % count
  }
  const people = [ase, kari, ola]
  const taken: string[] = []
  for (let line = 0; line < 90; line++) {
    const transaction_date = `2025-01-${String(1 + draw(28)).padStart(2, '0')}`
    const from = draw(3)
    const [from_stakeholder_id, to_stakeholder_id] = [people[from], people[(from + 1 + draw(2)) % 3]]
    const transaction_type = ['issuance', 'transfer', 'transfer', 'repurchase'][draw(4)]
    const given = { transaction_type, transaction_date, from_stakeholder_id, to_stakeholder_id, shares: 1 + draw(40) }
    const { data } = await record(given)
    if (data) taken.push(data)
  }
  expect(taken.length).toBeGreaterThan(30)
  expect(taken.length).toBeLessThan(90)
  const { data: lines } = await client.from('equity_transactions').select().eq('entity_id', entity_id).throwOnError()
  for (const person of people) {
    const days = Array.from({ length: 28 }, (_, day) => `2025-01-${String(day + 1).padStart(2, '0')}`)
    const heldOn = (day: string) =>
      lines
        .filter((one) => one.transaction_date <= day)
        .reduce((sum, one) => {
          const got = one.to_stakeholder_id === person ? one.shares : 0
          return sum + got - (one.from_stakeholder_id === person ? one.shares : 0)
        }, 0)
    expect(Math.min(...days.map(heldOn))).toBeGreaterThanOrEqual(0)
  }
})

it('takes options as exercised only on days on which they had vested', async () => {
  const { client, grant } = await newRegister()
  const [start, cliff] = [monthsFromNow(-26), monthsFromNow(-14)]
  const p_grant_id = await grant({ grant_date: start, vesting_start_date: start })
  const exercise = (p_date: string, p_shares: number) =>
    client.rpc('exercise_options', { p_grant_id, p_shares, p_date, p_id: crypto.randomUUID() })
  expect((await exercise(monthsFromNow(-15), 1)).error?.message).toBe('On that day none could be exercised')
  expect((await exercise(cliff, 1201)).error?.message).toBe(
    'On that day only 1,200 of these options could be exercised',
  )
  await exercise(monthsFromNow(-2), 2000).throwOnError()
  // 2,400 had vested by the later day, so that 400 are left for an earlier one.
  expect((await exercise(cliff, 401)).error?.message).toBe('On that day only 400 of these options could be exercised')
  await exercise(cliff, 400).throwOnError()
  const { data: free } = await client.rpc('exercisable_options', { p_grant_id, p_day: dayIn(0) }).throwOnError()
  expect(free).toBe(200)
})

it('vests by a schedule that loses nothing, pauses it, and makes up for what passed meanwhile', async () => {
  const { client, grant, readGrant } = await newRegister()
  const id = await grant({ vesting_start_date: monthsFromNow(-13) })
  const eventsOf = async (one: string) =>
    (await client.from('vesting_events').select().eq('grant_id', one).order('vesting_date').throwOnError()).data
  expect(await readGrant(id)).toMatchObject({ shares_vested: 1300, status: 'active', grantee_name: 'Kari' })
  const events = await eventsOf(id)
  expect(events).toHaveLength(37)
  expect(events[0]).toMatchObject({ shares_vesting: 1200, is_cliff: true, status: 'vested' })

  const uneven = await eventsOf(await grant({ shares_granted: 800 }))
  expect(uneven.at(-1)?.cumulative_vested).toBe(800)
  expect(uneven.reduce((sum, { shares_vesting }) => sum + Math.round(shares_vesting * 1e6), 0)).toBe(800e6)
  expect((await eventsOf(await grant({ vesting_schedule: null }))).map(({ status }) => status)).toEqual(['vested'])

  await client.rpc('pause_vesting', { p_grant_id: id }).throwOnError()
  expect((await client.rpc('pause_vesting', { p_grant_id: id })).error?.message).toBe('Grant is not active')
  expect((await eventsOf(id)).filter(({ status }) => status === 'paused')).toHaveLength(35)
  // Two months pass.
  const backend = backendItself()
  const passed = events.slice(2, 4).map((event) => event.id)
  await backend
    .from('vesting_events')
    .update({ vesting_date: dayIn(-1) })
    .in('id', passed)
    .throwOnError()
  await runJobs('vest-shares')
  expect((await readGrant(id)).shares_vested).toBe(1300)
  await client.rpc('resume_vesting', { p_grant_id: id }).throwOnError()
  expect(await readGrant(id)).toMatchObject({ shares_vested: 1500, paused_at: null })

  const [next] = (await eventsOf(id)).filter(({ status }) => status === 'scheduled')
  await backend
    .from('vesting_events')
    .update({ vesting_date: dayIn(-3) })
    .eq('id', next!.id)
    .throwOnError()
  await runJobs('vest-shares')
  expect((await readGrant(id)).shares_vested).toBe(1600)
})

it('gives unvested shares back once, whoever cancels first, and counts copies like any grant', async () => {
  const { client, grant, readGrant, totals } = await newRegister()
  const [grant_date, expiration_date] = [monthsFromNow(-13), monthsFromNow(107)]
  const id = await grant({ vesting_start_date: grant_date, grant_date, expiration_date })
  const copy = crypto.randomUUID()
  const duplicate = () => client.rpc('duplicate_equity_grant', { p_grant_id: id, p_id: copy }).throwOnError()
  await Promise.all([duplicate(), duplicate()])
  expect(await readGrant(copy)).toMatchObject({
    notes: `Duplicated from grant ${id.slice(0, 8)}`,
    shares_vested: 0,
    expiration_date: `${new Date().getUTCFullYear() + 10}${dayIn(0).slice(4).replace('02-29', '02-28')}`,
  })
  expect(await totals()).toEqual({ issued: 0, granted: 9600, fromPool: 9600 })
  const cancel = () => client.rpc('cancel_equity_grant', { p_grant_id: id, p_reason: 'Moved' })
  const answers = await Promise.all([cancel(), cancel()])
  expect(answers.filter(({ error }) => error?.message === 'This grant has ended already')).toHaveLength(1)
  expect(await readGrant(id)).toMatchObject({ status: 'cancelled', shares_forfeited: 3500, notes: 'Cancelled: Moved' })
  expect(await totals()).toEqual({ issued: 0, granted: 6100, fromPool: 6100 })
})

it('lets nobody sign the agreement about a grant that was cancelled', async () => {
  const { client, grant, workspace_id } = await newRegister()
  const [id, envelope] = [await grant({}), crypto.randomUUID()]
  await client.from('inkvalor_envelopes').insert({ id: envelope, workspace_id, name: 'Grant' }).throwOnError()
  const agreement = { p_grant_id: id, p_html: '<p>Shares</p>', p_envelope_id: envelope }
  await client.rpc('keep_grant_agreement', agreement).throwOnError()
  await backendItself().from('inkvalor_envelopes').update({ status: 'sent' }).eq('id', envelope).throwOnError()
  await client.rpc('cancel_equity_grant', { p_grant_id: id }).throwOnError()
  const { data } = await client.from('inkvalor_envelopes').select('status').eq('id', envelope).single()
  expect(data).toEqual({ status: 'voided' })
})

it('gives whole shares back where a schedule vests in fractions', async () => {
  const { client, kari, grant, readGrant, totals, workspace_id, entity_id, classId } = await newRegister()
  const id = await grant({ shares_granted: 1000, vesting_start_date: monthsFromNow(-13) })
  await client.rpc('cancel_equity_grant', { p_grant_id: id }).throwOnError()
  expect(await readGrant(id)).toMatchObject({ shares_forfeited: 730 })
  const exercise = { p_grant_id: id, p_shares: 270, p_id: crypto.randomUUID() }
  await client.rpc('exercise_options', exercise).throwOnError()
  expect(await totals()).toEqual({ issued: 270, granted: 270, fromPool: 270 })

  // A grant of a pool that holds no class of its own counts, too.
  const plan_id = crypto.randomUUID()
  await client.from('equity_plans').insert({ id: plan_id, workspace_id, entity_id, name: 'Advisers' }).throwOnError()
  await grant({ plan_id, stakeholder_id: kari, shares_granted: 50 })
  const { data: classes } = await client.rpc('equity_class_totals', { p_entity_id: entity_id }).throwOnError()
  expect(classes.find(({ id: one }) => one === classId)?.pool).toBe(10_000 - 270 + 50)
})

it('carries out a sale to somebody outside once, until that is taken back', async () => {
  const { client, ase, ola, workspace_id, entity_id, record, held } = await newRegister()
  await record({ to_stakeholder_id: ase, shares: 100 }).throwOnError()
  const sale_id = crypto.randomUUID()
  const sale = { id: sale_id, workspace_id, entity_id, buyer_name: 'Ola', shares: 60, price_per_share: 2 }
  await client.from('equity_share_sales').insert(sale).throwOnError()
  const carryOut = () =>
    record({ transaction_type: 'transfer', from_stakeholder_id: ase, to_stakeholder_id: ola, shares: 20, sale_id })
  const answers = await Promise.all([carryOut(), carryOut()])
  expect(answers.filter(({ error }) => error?.message === 'These shares were transferred already')).toHaveLength(1)
  expect(await held()).toEqual({ [ase]: 80, [ola]: 20 })
  const p_id = answers.find(({ data }) => data)?.data ?? ''
  await client.rpc('correct_equity_transaction', { p_id }).throwOnError()
  await carryOut().throwOnError()
  expect(await held()).toEqual({ [ase]: 80, [ola]: 20 })
})

it('turns vested options into shares, no more than there are, and ends grants by the terms for leavers', async () => {
  const { client, kari, grant, readGrant, totals, held } = await newRegister()
  const id = await grant({ vesting_start_date: monthsFromNow(-13) })
  const exercise = (p_shares: number, p_id = crypto.randomUUID()) =>
    client.rpc('exercise_options', { p_grant_id: id, p_shares, p_id })
  expect((await exercise(1301)).error?.message).toBe('Only 1,300 of these options can be exercised now')
  const once = crypto.randomUUID()
  await exercise(1000, once).throwOnError()
  await exercise(1000, once).throwOnError()
  expect(await held()).toEqual({ [kari]: 1000 })
  expect(await totals()).toMatchObject({ issued: 1000 })

  const end = (p_grant_id: string, p_is_good_leaver: boolean) =>
    client.rpc('terminate_equity_grant', { p_grant_id, p_is_good_leaver }).throwOnError()
  await end(id, true)
  expect(await readGrant(id)).toMatchObject({ status: 'terminated', shares_forfeited: 3500 })
  expect((await readGrant(id)).expiration_date).not.toBeNull()
  await exercise(200).throwOnError()
  // The last hundred are not exercised in time.
  await client
    .from('equity_grants')
    .update({ expiration_date: dayIn(-1) })
    .eq('id', id)
    .throwOnError()
  const { granted } = await totals()
  await runJobs('vest-shares')
  expect(await readGrant(id)).toMatchObject({ status: 'terminated', shares_forfeited: 3600 })
  expect((await totals()).granted).toBe(granted - 100)

  const conditions = { leaver_good: 'vest_at_once', leaver_bad: 'forfeit_with_vested' }
  const generous = await grant({ conditions, vesting_start_date: monthsFromNow(-1) })
  await end(generous, true)
  expect(await readGrant(generous)).toMatchObject({ shares_vested: 4800, shares_forfeited: 0 })
  const strict = await grant({ conditions, vesting_start_date: monthsFromNow(-13) })
  await end(strict, false)
  expect(await readGrant(strict)).toMatchObject({ shares_forfeited: 4800 })
  // Who left before the last vesting day keeps what they exercised of it.
  const early = await grant({ vesting_start_date: monthsFromNow(-13) })
  const some = { p_grant_id: early, p_shares: 1250, p_id: crypto.randomUUID() }
  await client.rpc('exercise_options', some).throwOnError()
  const p_date = new Date(Date.parse(monthsFromNow(0)) - 86_400_000).toISOString().slice(0, 10)
  await client.rpc('terminate_equity_grant', { p_grant_id: early, p_is_good_leaver: true, p_date }).throwOnError()
  expect(await readGrant(early)).toMatchObject({ shares_vested: 1250, shares_forfeited: 3550 })
  const none = await client.rpc('exercise_options', { p_grant_id: strict, p_shares: 1, p_id: crypto.randomUUID() })
  expect(none.error).toBeTruthy()
  expect(
    (
      await client.rpc('issue_equity_grant', {
        p_grant: { stakeholder_id: kari, shares_granted: 1, vesting_schedule: { cliff_months: 13, total_months: 12 } },
      })
    ).error?.message,
  ).toBe('The cliff is longer than the whole schedule')
})

it('issues no shares of a class that its pool keeps, but to who has options', async () => {
  const { ase, kari, client, record, grant, held } = await newRegister()
  const p_grant_id = await grant({ shares_granted: 500, vesting_schedule: null })
  await record({ to_stakeholder_id: ase, shares: 90_000 }).throwOnError()
  expect((await record({ to_stakeholder_id: ase, shares: 1 })).error?.message).toMatch(/^Only 90,000 shares can/)
  await client.rpc('exercise_options', { p_grant_id, p_shares: 500, p_id: crypto.randomUUID() }).throwOnError()
  expect(await held()).toEqual({ [ase]: 90_000, [kari]: 500 })
})

it('makes what is exercised from an option pool ordinary shares, with their room, until that is taken back', async () => {
  const { client, workspace_id, entity_id, classId, poolId, ase, record, grant } = await newRegister()
  await client.from('equity_plans').delete().eq('id', poolId).throwOnError()
  const pool = crypto.randomUUID()
  const setAside = { workspace_id, entity_id, id: pool, class_name: 'ESOP Pool', class_type: 'esop_pool' }
  await client
    .from('equity_share_classes')
    .insert({ ...setAside, authorized_shares: 1000 })
    .throwOnError()
  await client.from('equity_share_classes').update({ authorized_shares: 500 }).eq('id', classId).throwOnError()
  await record({ to_stakeholder_id: ase, shares: 500 }).throwOnError()
  const id = await grant({ share_class_id: pool, plan_id: null, shares_granted: 300, vesting_schedule: null })
  const register = async () => {
    const { data } = await client.rpc('equity_class_totals', { p_entity_id: entity_id }).throwOnError()
    return Object.fromEntries(
      data.map((one) => [one.class_name, [one.authorized, one.issued, one.pool, one.grantable]]),
    )
  }
  const before = { Common: [500, 500, 0, 0], 'ESOP Pool': [1000, 0, 1000, 700] }
  expect(await register()).toEqual(before)
  const exercise = { p_grant_id: id, p_shares: 200, p_id: crypto.randomUUID() }
  await client.rpc('exercise_options', exercise).throwOnError()
  expect(await register()).toEqual({ Common: [700, 700, 0, 0], 'ESOP Pool': [800, 0, 800, 700] })
  await client.rpc('correct_equity_transaction', { p_id: exercise.p_id }).throwOnError()
  expect(await register()).toEqual(before)
})

it('issues no shares that an American company has set aside for options, and still lets those be exercised', async () => {
  const { client, workspace_id, entity_id, poolId, ase, record, grant } = await newRegister()
  await client.from('equity_plans').delete().eq('id', poolId).throwOnError()
  const change = (values: object) => client.from('equity_entities').update(values).eq('id', entity_id).throwOnError()
  await change({ authorized_shares: 1000, jurisdiction: 'Delaware, USA' })
  const pool = { workspace_id, entity_id, id: crypto.randomUUID(), class_name: 'ESOP Pool', class_type: 'esop_pool' }
  await client
    .from('equity_share_classes')
    .insert({ ...pool, authorized_shares: 300 })
    .throwOnError()
  const { error } = await record({ to_stakeholder_id: ase, shares: 701 })
  expect(error?.message).toBe(
    'Only 700 shares can be issued, as 300 are set aside for options. Authorize more first, or issue fewer',
  )
  await record({ to_stakeholder_id: ase, shares: 700 }).throwOnError()
  const p_grant_id = await grant({
    share_class_id: pool.id,
    plan_id: null,
    shares_granted: 300,
    vesting_schedule: null,
  })
  await client.rpc('exercise_options', { p_grant_id, p_shares: 200, p_id: crypto.randomUUID() }).throwOnError()
  await change({ jurisdiction: 'Norway' })
  await record({ to_stakeholder_id: ase, shares: 100 }).throwOnError()
})

it('deletes holders and classes that nothing names, and says what names the others', async () => {
  const { client, ase, kari, ola, classId, record, grant } = await newRegister()
  await record({ to_stakeholder_id: ase, shares: 10 }).throwOnError()
  await grant()
  const { data: kept } = await client.rpc('delete_stakeholders', { p_ids: [ase, kari, ola] }).throwOnError()
  expect(kept.map(({ id, has_grants }) => [id, has_grants])).toEqual(
    expect.arrayContaining([
      [ase, false],
      [kari, true],
    ]),
  )
  expect((await client.from('equity_stakeholders').select('id')).data).toHaveLength(2)
  const { data: uses } = await client.rpc('share_class_dependencies', { p_class_id: classId }).throwOnError()
  expect(uses.map(({ relation }) => relation)).toEqual(
    expect.arrayContaining(['cap_table_entries', 'equity_grants', 'equity_plans', 'equity_transactions']),
  )
  expect((await client.from('equity_share_classes').delete().eq('id', classId)).error).toBeTruthy()
})

it('shows the register to the finances, to each holder what is theirs, and its log to nobody else', async () => {
  const { people, workspace_id, kari, classId, record, grant } = await newRegister()
  const { auditor, editor, viewer } = people
  await record({ to_stakeholder_id: kari, shares: 10 }).throwOnError()
  const id = await grant()
  await grant({ notes: 'May leave soon' })
  const seen = async (
    { client }: typeof auditor,
    table: 'equity_stakeholders' | 'equity_grants' | 'equity_transactions',
  ) => (await client.from(table).select('id').throwOnError()).data.length
  expect([await seen(auditor, 'equity_stakeholders'), await seen(auditor, 'equity_transactions')]).toEqual([3, 3])
  expect([await seen(editor, 'equity_stakeholders'), await seen(editor, 'equity_grants')]).toEqual([0, 0])
  expect((await editor.client.rpc('my_holder_records').throwOnError()).data).toMatchObject([{ id: kari, notes: null }])
  expect((await editor.client.rpc('my_share_grants').throwOnError()).data).toMatchObject([
    { notes: null },
    { notes: null },
  ])
  expect((await editor.client.from('vesting_events').select('id').eq('grant_id', id).throwOnError()).data).toHaveLength(
    37,
  )
  expect(await seen(editor, 'equity_transactions')).toBe(0)
  expect([await seen(viewer, 'equity_stakeholders'), await seen(viewer, 'equity_grants')]).toEqual([0, 0])
  for (const person of [auditor, editor]) {
    expect((await person.client.rpc('cancel_equity_grant', { p_grant_id: id })).error?.code).toBe('42501')
    const p_transaction = { transaction_type: 'issuance', share_class_id: classId, to_stakeholder_id: kari, shares: 5 }
    expect((await person.client.rpc('record_equity_transaction', { p_transaction })).error?.code).toBe('42501')
  }
  const logOf = async ({ client }: typeof auditor) => {
    const lines = client.from('activity_log').select('action, details').eq('details->>category', 'equity')
    return (await lines.throwOnError()).data.map(({ action }) => action)
  }
  expect(await logOf(auditor)).toEqual(expect.arrayContaining(['equity_grant_created', 'equity_transaction_created']))
  expect(await logOf(editor)).toEqual([])
  await backendItself().from('workspaces').delete().eq('id', workspace_id).throwOnError()
})

it('records the lines of a list together, or none and names the row that is refused', async () => {
  const { client, ase, kari, classId, held } = await newRegister()
  const line = (row: number, more: object) => ({
    id: crypto.randomUUID(),
    row,
    share_class_id: classId,
    transaction_type: 'issuance',
    to_stakeholder_id: ase,
    shares: 100,
    ...more,
  })
  const sale = { transaction_type: 'transfer', from_stakeholder_id: ase, to_stakeholder_id: kari }
  const send = (p_transactions: object[]) =>
    client.rpc('record_equity_transactions', { p_transactions: JSON.parse(JSON.stringify(p_transactions)) })
  const { error } = await send([line(1, { ...sale, shares: 101 }), line(2, {})])
  expect(error).toMatchObject({ message: 'This holder has only 100 of these shares', hint: 'row 1' })
  expect(await held()).toEqual({})
  // Both are of one day, and lists often begin with the newest.
  const lines = [line(1, { ...sale, shares: 30 }), line(2, {})]
  await send(lines).throwOnError()
  await send(lines).throwOnError()
  expect(await held()).toEqual({ [ase]: 70, [kari]: 30 })
})

it('certifies no share twice and none that is gone, whoever presses at once', async () => {
  const { client, workspace_id, entity_id, ase, kari, classId, record } = await newRegister()
  await record({ to_stakeholder_id: ase, shares: 1000 }).throwOnError()
  const ofAse = { workspace_id, entity_id, stakeholder_id: ase, share_class_id: classId }
  const certify = (shares: number) => client.from('share_certificates').insert({ ...ofAse, shares, status: 'issued' })
  const issued = async () => {
    const { data } = await client
      .from('share_certificates')
      .select('id, shares, certificate_number')
      .eq('status', 'issued')
      .order('shares')
      .throwOnError()
    return data
  }
  expect((await certify(1001)).error?.message).toBe('Only 1,000 of these shares have no certificate yet')
  const both = await Promise.all([certify(600), certify(600)])
  expect(both.filter(({ error }) => error)).toHaveLength(1)
  await certify(400).throwOnError()
  expect((await certify(1)).error?.message).toBe('This holder has no shares of this class without a certificate')

  // Whoever sells gives the certificates up that say too much, and may get one for the rest.
  const sell = (shares: number, more: object = {}) =>
    record({ transaction_type: 'transfer', from_stakeholder_id: ase, to_stakeholder_id: kari, shares, ...more })
  const [smaller] = await issued()
  await sell(300, { certifies_rest: true, rest_certificate_number: 'C-9' }).throwOnError()
  expect((await issued()).map(({ shares }) => shares)).toEqual([100, 600])
  expect((await issued())[0]?.certificate_number).toBe('C-9')
  const again = { p_kind: 'share_certificate', p_changes: [{ id: smaller?.id ?? '', status: 'issued' }] }
  expect((await client.rpc('change_records', again)).error).toBeTruthy()
  // The one that still fits stays.
  await sell(590).throwOnError()
  expect((await issued()).map(({ shares }) => shares)).toEqual([100])
  await sell(11).throwOnError()
  expect(await issued()).toEqual([])
})

it('makes new shares of a SAFE once, and opens it again when their line is taken back', async () => {
  const { client, workspace_id, entity_id, kari, classId, record } = await newRegister()
  const id = crypto.randomUUID()
  const safe = { id, workspace_id, entity_id, stakeholder_id: kari, principal_amount: 500, issue_date: '2025-01-02' }
  await client.from('equity_convertibles').insert(safe).throwOnError()
  const convert = () =>
    record({
      to_stakeholder_id: kari,
      shares: 250,
      price_per_share: 2,
      transaction_date: '2025-06-01',
      convertible_id: id,
    })
  const answers = await Promise.all([convert(), convert()])
  expect(answers.filter(({ error }) => error?.message === 'This has ended already')).toHaveLength(1)
  const read = async () => (await client.from('equity_convertibles').select().eq('id', id).single().throwOnError()).data
  expect(await read()).toMatchObject({
    status: 'converted',
    converted_shares: 250,
    converted_class_id: classId,
    conversion_price: 2,
    conversion_date: '2025-06-01',
  })
  const end = (status: string) => client.from('equity_convertibles').update({ status }).eq('id', id)
  expect((await end('repaid')).error).toBeTruthy()
  const p_id = answers.find(({ data }) => data)?.data ?? ''
  await client.rpc('correct_equity_transaction', { p_id }).throwOnError()
  expect(await read()).toMatchObject({ status: 'outstanding', converted_shares: null })
  await end('repaid').throwOnError()
  expect((await convert()).error?.message).toBe('This has ended already')
})

it('keeps what a certificate says, and opens its file to the holder alone', async () => {
  const { people, workspace_id, entity_id, kari, ase, classId, record } = await newRegister()
  const { owner, auditor, editor, viewer } = people
  const add = (more: object = {}) => {
    const given = { workspace_id, entity_id, stakeholder_id: kari, share_class_id: classId, shares: 10, ...more }
    return owner.client.from('share_certificates').insert(given)
  }
  const id = crypto.randomUUID()
  const file_path = `${workspace_id}/share_certificates/${id}/paper.pdf`
  const files = ({ client }: typeof owner) => client.storage.from('equity-documents')
  expect((await files(owner).upload(file_path, new Blob(['paper']))).error).toBeNull()
  await record({ to_stakeholder_id: kari, shares: 10 }).throwOnError()
  await add({ id, file_path, status: 'pending_payment' }).throwOnError()
  await add({ stakeholder_id: ase }).throwOnError()
  expect((await add({ shares: 0 })).error?.message).toBe('Enter the number of shares')
  expect((await add({ share_class_id: null })).error?.message).toBe('Choose a share class')

  const p_changes = [{ id, status: 'issued', shares: 99 }]
  await owner.client.rpc('change_records', { p_kind: 'share_certificate', p_changes }).throwOnError()
  const { data: own } = await editor.client.from('share_certificates').select().throwOnError()
  expect(own).toMatchObject([{ id, shares: 10, status: 'issued', class_name: 'Common', holder_name: 'Kari' }])
  expect(own[0]?.issued_at).toBeTruthy()
  expect((await files(editor).download(file_path)).error).toBeNull()
  expect((await files(auditor).download(file_path)).error).toBeNull()
  expect((await files(viewer).download(file_path)).error).not.toBeNull()
  expect((await viewer.client.from('share_certificates').select().throwOnError()).data).toEqual([])
})

it('asks what becomes of the grant of somebody who has left, until it has ended or they are back', async () => {
  const { client, workspace_id, kari, grant } = await newRegister()
  const backend = backendItself()
  const employee = { id: crypto.randomUUID(), workspace_id, legal_name: 'Kari', employment_status: 'active' }
  await backend.from('employees').insert(employee).throwOnError()
  await backend.from('equity_stakeholders').update({ linked_employee_id: employee.id }).eq('id', kari).throwOnError()
  const p_grant_id = await grant()
  const become = (employment_status: string) =>
    backend.from('employees').update({ employment_status }).eq('id', employee.id).throwOnError()
  const asked = async () => {
    const open = client.from('notifications').select('id').match({ type: 'grant_left_open', is_read: false })
    return (await open.throwOnError()).data.length
  }
  await become('terminated')
  expect(await asked()).toBe(1)
  await become('active')
  expect(await asked()).toBe(0)
  await become('terminated')
  expect(await asked()).toBe(1)
  await client.rpc('terminate_equity_grant', { p_grant_id, p_is_good_leaver: true }).throwOnError()
  expect(await asked()).toBe(0)
})

/*
 * Tests the bookkeeping rules that the database itself keeps, by calling its functions and tables
 * as real members of a fresh workspace. Most tests start from newBooks, which sets up a Norwegian
 * company with its chart and returns helpers bound to the owner. Amounts are written with a sign,
 * positive for debit and negative for credit, both when posting and when reading balances.
 * Refusals are checked by their error hint or code.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

/**
 * Entries, balances and rates are all measured against this fixed day, so results do not depend on
 * when the tests run.
 */
const day = '2026-05-14'

/** A workspace that keeps its books in Norway, and how its people work in them. */
async function newBooks() {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  const company = { workspace_id: p_workspace_id, entity_name: 'Vik', currency: 'NOK' }
  const { data: entity } = await client.from('equity_entities').insert(company).select('id').single().throwOnError()
  // The chart must exist before the accounts are read, because the helpers find account ids by
  // code in that result.
  await client.rpc('ensure_default_chart_of_accounts', { p_workspace_id, p_region: 'NO' }).throwOnError()
  // Read once, so an account created later in a test is not found by the account helper.
  const { data: accounts } = await client.from('chart_of_accounts').select('id, code').throwOnError()
  const account = (code: string) => accounts.find((one) => one.code === code)!.id
  // Turns signed amounts into the two sides of a line. For example, ['3000', -800] becomes a debit
  // of 0 and a credit of 800.
  const lines = (...all: [code: string, amount: number, currency?: string][]) =>
    all.map(([code, amount, currency]) => ({
      account_id: account(code),
      debit_amount: Math.max(amount, 0),
      credit_amount: Math.max(-amount, 0),
      currency,
    }))
  // Does not throw by itself, so a test can either inspect the error or add throwOnError.
  const post = (p_lines: ReturnType<typeof lines>, more: { p_id?: string; p_entity_id?: string } = {}) =>
    client.rpc('post_journal_entry', { p_workspace_id, p_entry_date: day, p_lines, ...more })
  // The spread comes last, so a test can override the date as well as choose a company.
  const balance = async (more: { p_entity_id?: string; p_as_of_date?: string } = {}) => {
    const { data } = await client
      .rpc('get_trial_balance', { p_workspace_id, p_as_of_date: day, ...more })
      .throwOnError()
    // Gives debit less credit by account code, so a sale of 800 on 3000 reads as -800.
    return Object.fromEntries(data.map(({ code, debit, credit }) => [code, debit - credit]))
  }
  return { p_workspace_id, people, client, entity: entity.id, account, lines, post, balance }
}

it('posts what balances, once, and what rounding leaves over to an account of its own', async () => {
  const { post, lines, balance, client } = await newBooks()
  // The caller chooses the id, which is what lets the same posting be sent twice and recognised.
  const p_id = crypto.randomUUID()
  // The credits add up to 999.995 and meet the debit of 1000 only once 199.995 is rounded to 200.
  const sale = lines(['1920', 1000], ['3000', -800], ['2700', -199.995])
  expect((await post(sale, { p_id })).data).toBe(p_id)
  // The repeat returns the same id, and the balance below shows that nothing was counted twice.
  expect((await post(sale, { p_id })).data).toBe(p_id)
  expect(await balance()).toEqual({ 1920: 1000, 2700: -200, 3000: -800 })
  // The debit is 0.01 larger than the credit, so 7790 takes a credit of 0.01, read as -0.01.
  await post(lines(['1920', 10], ['3000', -9.99])).throwOnError()
  expect(await balance()).toMatchObject({ 1920: 1010, 7790: -0.01 })

  // Half a krone is too much to count as rounding, so the entry is refused and the hint names the
  // gap.
  expect((await post(lines(['1920', 10], ['3000', -9.5]))).error?.hint).toBe('uneven 0.5')
  expect((await post(lines(['1920', 0], ['3000', 0]))).error?.hint).toBe('empty')
  // Two entries and two consecutive references remain, so neither the repeat nor the refused
  // postings left an entry behind.
  const { data: entries } = await client.from('journal_entries').select('reference').order('reference').throwOnError()
  expect(entries).toEqual([{ reference: 'JE-00001' }, { reference: 'JE-00002' }])
})

it('keeps one currency, at the rate of the day', async () => {
  const { p_workspace_id: workspace_id, post, lines, balance, client } = await newBooks()
  // In euros the entry is even, as 66.67 and 33.33 make 100. It becomes uneven only after
  // conversion.
  const foreign = lines(['1500', 100, 'EUR'], ['3000', -66.67, 'EUR'], ['2700', -33.33, 'EUR'])
  // Without rates the posting is refused, and the hint names the currency, the day and the
  // currency of the books.
  expect((await post(foreign)).error?.hint).toBe('no_rate EUR 2026-05-14 NOK')
  const rate = (target_currency: string, rate: number, effective_date: string) => ({
    workspace_id,
    base_currency: 'USD',
    target_currency,
    rate,
    effective_date,
  })
  // Both rates are per dollar, so one euro is 9.2 / 0.8 = 11.5 kroner. The two rates have
  // different dates, both before the entry. The 99 is dated the day after it and must not be used.
  const rates = [rate('EUR', 0.8, '2026-05-12'), rate('NOK', 9.2, '2026-05-13'), rate('NOK', 99, '2026-05-15')]
  await client.from('currency_exchange_rates').insert(rates).throwOnError()
  await post(foreign).throwOnError()
  // The credits become 766.705 and 383.295, rounded to 766.71 and 383.30. Together they exceed
  // 1150 by 0.01, which 7790 takes as a debit.
  expect(await balance()).toEqual({ 1500: 1150, 3000: -766.71, 2700: -383.3, 7790: 0.01 })
  const { data: kept } = await client
    .from('journal_entry_lines')
    .select('original_amount, original_currency, exchange_rate')
    .eq('debit_amount', 1150)
    .single()
    .throwOnError()
  // The line keeps the amount, currency and rate it was converted from, beside its amount in
  // kroner.
  expect(kept).toEqual({ original_amount: 100, original_currency: 'EUR', exchange_rate: 11.5 })
  // What is posted would be read in the new currency otherwise.
  await client.from('equity_entities').update({ currency: 'EUR' }).eq('workspace_id', workspace_id).throwOnError()
  // The base currency is still NOK, although the company was just set to EUR.
  const { data: base } = await client.from('currencies').select('code').eq('is_base_currency', true).single()
  expect(base).toEqual({ code: 'NOK' })
})

it('leaves what is posted as it is: it is reversed once, and a line moves with a word in the log', async () => {
  const { post, lines, balance, client, account, people } = await newBooks()
  const { data: p_entry_id } = await post(lines(['1920', 100], ['3000', -100])).throwOnError()
  const { data: line } = await client.from('journal_entry_lines').select('id').eq('credit_amount', 100).single()
  // These requests are sent only when awaited, so they run one after another in the loop.
  for (const change of [
    client.from('journal_entries').update({ total_debit: 1 }).eq('id', p_entry_id),
    client.from('journal_entry_lines').update({ debit_amount: 1 }).eq('id', line!.id),
    client.from('journal_entries').delete().eq('id', p_entry_id),
  ]) {
    // A change may fail with an error, which gives null data, or match no rows. Both count as
    // having changed nothing.
    expect((await change.select('id')).data ?? []).toEqual([])
  }
  const move = { p_line_id: line!.id, p_account_id: account('3900') }
  // 42501 is the PostgreSQL code for insufficient privilege.
  expect((await people.viewer.client.rpc('recode_journal_line', move)).error?.code).toBe('42501')
  await client.rpc('recode_journal_line', move).throwOnError()
  const { data: told } = await client.from('activity_log').select('details').eq('action', 'journal_line_recoded')
  // The log keeps code and name of both accounts as text, and the line moved from 3000 to 3900.
  expect(told).toMatchObject([{ details: { from_account: '3000 Sales', to_account: '3900 Other income' } }])

  const reversal = { p_entry_id, p_reversal_date: day }
  // Both requests are started together, to show that simultaneous reversals end in one entry whose
  // id both receive.
  const answers = await Promise.all([1, 2].map(() => client.rpc('reverse_journal_entry', reversal).throwOnError()))
  expect(new Set(answers.map(({ data }) => data)).size).toBe(1)
  // The reversal cancels both accounts, and accounts with a net of zero are absent from the trial
  // balance.
  expect(await balance()).toEqual({})
  // Otherwise both sides would no longer meet on the same account.
  expect((await client.rpc('recode_journal_line', { ...move, p_account_id: account('3000') })).error?.hint).toBe(
    'reversed',
  )
})

it('takes over other books once for each company, and replaces them only by name', async () => {
  const { p_workspace_id, post, lines, balance, client, entity } = await newBooks()
  // Builds an even opening for any amount. With 100, the debits are 100 on 1920 and 5 on the new
  // stock account, against a credit of 105 on 2000. It reads stock when called, so the variable
  // must be set before each call.
  const open = (amount: number, p_replaces?: string) =>
    client.rpc('post_opening_balances', {
      p_workspace_id,
      p_entity_id: entity,
      p_date: '2026-01-01',
      p_description: 'Opening Balances',
      p_accounts: [{ id: stock, code: `14${amount}`, name: 'Clay', account_type: 'asset' }],
      p_lines: [
        ...lines(['1920', amount], ['2000', -amount - 5]),
        { account_id: stock, debit_amount: 5, credit_amount: 0 },
      ],
      ...(p_replaces && { p_replaces }),
    })
  let stock = crypto.randomUUID()
  const { data: first } = await open(100).throwOnError()
  // A new id, because the next opening brings an account of its own, 14200 instead of 14100.
  stock = crypto.randomUUID()
  expect((await open(200)).error?.hint).toBe('opened')
  // Passing the id of the first opening is what permits the replacement.
  await open(200, first).throwOnError()
  // Only the second opening counts: the 100 and account 14100 are gone from the balance.
  expect(await balance()).toEqual({ 1920: 200, 14200: 5, 2000: -205 })

  const other = { workspace_id: p_workspace_id, entity_name: 'Vik Kiln', currency: 'NOK' }
  const { data: kiln } = await client.from('equity_entities').insert(other).select('id').single().throwOnError()
  await post(lines(['1920', 7], ['3000', -7]), { p_entity_id: kiln.id }).throwOnError()
  // The company's balance shows its own 7 and nothing of the opening of the other company.
  expect(await balance({ p_entity_id: kiln.id })).toEqual({ 1920: 7, 3000: -7 })
  // The day before the opening has no balances at all.
  expect(await balance({ p_as_of_date: '2025-12-31' })).toEqual({})
})

it('makes the accounts of a region once, and keeps those that postings need', async () => {
  const { p_workspace_id, client, account, post, lines } = await newBooks()
  await post(lines(['1920', 7], ['3000', -7])).throwOnError()
  // A second call for another region, made when entries already rest on the Norwegian accounts.
  await client.rpc('ensure_default_chart_of_accounts', { p_workspace_id, p_region: 'GB' }).throwOnError()
  const { data: taxes } = await client.from('chart_of_accounts').select('name').like('role', 'tax_%').order('code')
  // Exactly two tax accounts exist after both calls, while the workspace setting below does follow
  // the later region.
  expect(taxes).toEqual([{ name: 'Sales tax on sales' }, { name: 'Sales tax on purchases' }])
  const { data: workspace } = await client.from('workspaces').select('settings').single().throwOnError()
  expect(workspace.settings).toMatchObject({ tax_jurisdiction: { region: 'GB' } })
  const deletion = await client.from('chart_of_accounts').delete().eq('id', account('1920'))
  // 23514 is the PostgreSQL code for a check violation. The account has a posting, so it cannot be
  // deleted.
  expect(deletion.error?.code).toBe('23514')
  const loop = client
    .from('chart_of_accounts')
    .update({ parent_id: account('1209') })
    .eq('id', account('1200'))
  expect((await loop).error?.code).toBe('23514')
  // Deleting the whole workspace must still succeed, despite the rule that protects accounts with
  // postings.
  await backendItself().from('workspaces').delete().eq('id', p_workspace_id).throwOnError()
})

it.each([
  ['nb-NO', 'Varekostnad, frakt', 'Arbeidsgiveravgift', 'Strøm og oppvarming'],
  ['da-DK', 'Vareforbrug, fragt', 'Arbejdsgiverafgift', 'El og vand'],
  ['en-GB', 'Cost of freight', 'Employer tax', 'Power and heating'],
])('names the accounts of Norwegian books for an owner who reads %s, whoever opens them', async (locale, ...names) => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner', 'admin')
  const { client, userId } = people.owner
  await client.from('profiles').update({ locale }).eq('user_id', userId).throwOnError()
  // The admin makes the call, yet the names are expected in the language set on the owner's
  // profile.
  await people.admin.client.rpc('ensure_default_chart_of_accounts', { p_workspace_id, p_region: 'NO' }).throwOnError()
  // Ordered by code, so the three names line up with those in the table above.
  const accounts = client.from('chart_of_accounts').select('name').in('code', ['4060', '5400', '6340']).order('code')
  expect((await accounts.throwOnError()).data?.map(({ name }) => name)).toEqual(names)
})

it('gives a chart from before there was a purpose its account, at the next free number', async () => {
  // newBooks is not used here, because it would create the full chart that this workspace must
  // lack.
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const backend = backendItself()
  await backend.from('finance_settings').insert({ workspace_id, chart_region: 'NO' }).throwOnError()
  const own = { workspace_id, code: '1920', name: 'Safe', account_type: 'asset', balance_type: 'debit' }
  // Occupies 1920 without a role, so it cannot be taken for the bank account of the ledger.
  await backend.from('chart_of_accounts').insert(own).throwOnError()
  const { client } = people.owner
  // Adding a bank account is what creates the ledger account. As 1920 is taken, it gets 1921.
  await client.from('bank_accounts').insert({ workspace_id, account_name: 'Main', currency: 'NOK' }).throwOnError()
  const { data } = await client.from('chart_of_accounts').select('code, name, role').order('code').throwOnError()
  expect(data).toEqual([
    { code: '1920', name: 'Safe', role: null },
    { code: '1921', name: 'Main account', role: 'bank' },
  ])
})

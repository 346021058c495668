import { newTeam } from '~/tools/testPeople'

export type Client = Awaited<ReturnType<typeof newTeam<'editor'>>>['people']['editor']['client']

export const pin = '4711'

/** A venue with a mug at 19.00, of which two are left, a coffee at 4.35 for the kitchen, and its manager at the counter. */
export async function newVenue(...more: 'editor'[]) {
  const { workspaceId: workspace_id, people } = await newTeam('owner', ...more)
  const { client } = people.owner
  const venue_id = crypto.randomUUID()
  const begin = { p_id: venue_id, p_workspace_id: workspace_id, p_name: 'Kiln café', p_currency: 'EUR', p_pin: pin }
  await client.rpc('begin_venue', begin).throwOnError()
  const items = { mug: crypto.randomUUID(), coffee: crypto.randomUUID() }
  const stock = { stock_tracking: true, stock_quantity: 2 }
  await client
    .from('epos_menu_items')
    .insert([
      { id: items.mug, workspace_id, venue_id, name: 'Mug', price: 19, tax_rate: 25, ...stock },
      {
        id: items.coffee,
        workspace_id,
        venue_id,
        name: 'Coffee',
        price: 4.35,
        tax_rate: 15,
        stock_tracking: false,
        prep_time_minutes: 4,
      },
    ])
    .throwOnError()
  const session = await signIn(client, venue_id, pin)
  const newSale = (lines: Partial<Record<keyof typeof items, number>>, more: object = {}) => ({
    id: crypto.randomUUID(),
    venue_id,
    session,
    lines: Object.entries(lines).map(([name, quantity]) => ({ item_id: items[name as keyof typeof items], quantity })),
    ...more,
  })
  return { workspace_id, people, client, venue_id, items, newSale }
}

export async function signIn(client: Client, venue: string, code: string) {
  const { data } = await client.rpc('verify_staff_pin', { p_venue_id: venue, p_pin: code }).single().throwOnError()
  return data.session_id
}

export const cash = (amount: number, received = amount) => ({ payments: [{ method: 'cash', amount, received }] })

export async function sell(client: Client, sale: object) {
  const { data, error } = await client.rpc('complete_sale', { p_sale: JSON.parse(JSON.stringify(sale)) })
  return error ? { refused: error.hint || error.message } : data
}

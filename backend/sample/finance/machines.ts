/*
 * Fills the sample workspace with its machines, vehicles and furniture and with two jobs of upkeep
 * on the kilns, then brings depreciation into the books. The list below becomes table rows, and
 * ids made from the names let a job find its asset. Once the rows are stored, depreciation is
 * posted first, and then the opening balance is corrected by the depreciation that no journal
 * entry holds.
 */
import { monthAt } from '~/backend/sample/people/payroll/months'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

type Kept = {
  name: string
  /**
   * A code that starts with K adds an insurance, and the digits after the dash end its policy
   * number: K-01 becomes GI-8801. Give that letter only to what is insured in this way.
   */
  code: string
  price: number
  /** Months since it was bought. */
  age: number
  /**
   * In months, as is the age. The age may be a fraction and becomes days at 30.4 a month: 44
   * months put the purchase 1338 days back, and 1.45 put it 44 days back.
   */
  life: number
  category?: string
  holder?: string
  salvage?: number
  /**
   * Left out, the asset loses the same amount each month.
   */
  isDeclining?: boolean
  status?: string
}

/** As much as the books began with, and what was bought since. */
const kept: Kept[] = [
  {
    name: 'Gas kiln, 1,200 litres',
    code: 'K-01',
    price: 48_500,
    age: 44,
    life: 120,
    category: 'machinery',
    salvage: 4000,
  },
  {
    name: 'Electric kiln, 600 litres',
    code: 'K-02',
    price: 21_400,
    age: 30,
    life: 96,
    category: 'machinery',
    holder: 'Samir Haddad',
  },
  {
    name: 'Delivery van',
    code: 'V-01',
    price: 39_800,
    age: 26,
    life: 72,
    category: 'vehicle',
    salvage: 8000,
    isDeclining: true,
    holder: 'Marco Conti',
  },
  { name: 'Pug mill', code: 'M-01', price: 9200, age: 40, life: 84, category: 'machinery' },
  { name: 'Slab roller', code: 'M-02', price: 3650, age: 38, life: 84, category: 'machinery' },
  {
    name: 'Glaze spray booth',
    code: 'M-03',
    price: 7450,
    age: 31,
    life: 84,
    category: 'machinery',
    status: 'under_maintenance',
  },
  { name: 'Eight wheels for workshops', code: 'W-01', price: 11_600, age: 28, life: 60 },
  { name: 'Shelving of the stock room', code: 'F-01', price: 8900, age: 36, life: 120, category: 'furniture' },
  { name: 'Counter of the shop', code: 'F-02', price: 14_200, age: 27, life: 96, category: 'furniture' },
  { name: 'Espresso machine', code: 'C-01', price: 6800, age: 27, life: 60 },
  { name: 'Photo table and lights', code: 'P-01', price: 4300, age: 29, life: 48, holder: 'Priya Raman' },
  { name: 'Computers of the office', code: 'E-01', price: 8200, age: 27, life: 36, category: 'computer' },
  { name: 'Test kiln, 60 litres', code: 'K-03', price: 14_800, age: 1.45, life: 96, category: 'machinery' },
]

/**
 * The id comes from the name alone, so the upkeep below must spell a name just as the list does,
 * and no two assets may share one.
 */
export const assetId = (name: string) => sampleId(`Asset ${name}`)

export default sample({
  rows: (start) => ({
    fixed_assets: kept.map(
      ({
        name,
        code,
        price,
        age,
        life,
        category = 'equipment',
        holder,
        salvage = 0,
        isDeclining,
        status = 'active',
      }) => ({
        id: assetId(name),
        workspace_id: halden,
        entity_id: sampleId('Halden Ceramics AS'),
        asset_name: name,
        asset_code: code,
        category,
        purchase_date: start.day(-Math.round(age * 30.4)),
        purchase_price: price,
        salvage_value: salvage,
        useful_life_months: life,
        depreciation_method: isDeclining ? 'declining_balance' : 'straight_line',
        status,
        assigned_to: holder && sampleId(holder),
        assigned_to_name: holder,
        created_by: sampleId('Elin Berg'),
        ...(code.startsWith('K') && {
          insurance_provider: 'Gjensidig Industri',
          insurance_policy_number: `GI-88${code.slice(2)}`,
          insurance_expiry_date: start.day(140),
        }),
      }),
    ),
    asset_maintenance: [
      { name: 'Electric kiln, 600 litres', description: 'New heating coils', cost: 840, day: -64 },
      { name: 'Gas kiln, 1,200 litres', description: 'Yearly inspection of the burners', cost: 420, day: -31 },
    ].map(({ name, description, cost, day }) => ({
      id: sampleId(description),
      workspace_id: halden,
      asset_id: assetId(name),
      maintenance_date: start.day(day),
      description,
      cost,
      vendor: 'Ovnservice Øst',
      next_due: start.day(day + 365),
    })),
  }),
  // Last month is still to be posted.
  async afterwards(sql, start) {
    // The month goes in as text, year and month only. The update below then puts the depreciation
    // without a journal entry on account 1209 and lets 2050 take up the difference, so that the
    // credits of the opening entry add up as before: with 100 on 1209, 900 on 2050 and 130 to
    // account for, they become 130 and 870.
    await sql.query('select post_depreciation($1, $2)', [halden, monthAt(start, -2).payment_date.slice(0, 7)])
    // The books began with just as much.
    await sql.query(
      `update journal_entry_lines l set credit_amount = case c.code when '1209' then lost.amount else l.credit_amount + former.credit_amount - lost.amount end
       from chart_of_accounts c, journal_entries e, (
         select sum(amount) as amount from asset_depreciation where workspace_id = $1 and journal_entry_id is null) lost,
         journal_entry_lines former join chart_of_accounts own on own.id = former.account_id and own.code = '1209'
       where c.id = l.account_id and c.code in ('1209', '2050') and e.id = l.journal_entry_id and former.journal_entry_id = e.id
         and e.workspace_id = $1 and e.entry_type = 'opening_balance'`,
      [halden],
    )
  },
})

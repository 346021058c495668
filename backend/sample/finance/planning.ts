import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const inflows = [61_000, 58_500, 64_200, 71_800, 69_400, 73_900]
const outflows = [59_300, 60_100, 62_700, 64_900, 66_200, 65_800]

export default sample({
  rows: (start) => {
    const month = (ahead: number) => {
      const [year = 0, now = 1] = start.day(0).split('-').map(Number)
      return new Date(Date.UTC(year, now - 1 + ahead, 1)).toISOString().slice(0, 7)
    }
    let balance = 580_000
    const periods = inflows.map((inflow, ahead) => {
      const outflow = outflows[ahead] ?? 0
      balance += inflow - outflow
      return { period: month(ahead), inflow, outflow, net: inflow - outflow, eom_balance: balance, confidence: null }
    })
    return {
      finance_model_cashflow: [
        {
          id: sampleId('Cash flow of the half-year'),
          workspace_id: halden,
          entity_id: sampleId('Halden Ceramics AS'),
          name: 'The next half-year',
          currency: 'EUR',
          start_period: month(0),
          end_period: month(5),
          periods,
          status: 'committed',
        },
      ],
      budgets: [
        {
          id: sampleId('Operating budget'),
          workspace_id: halden,
          entity_id: sampleId('Halden Ceramics AS'),
          name: 'Running the studio',
          fiscal_year: Number(start.day(0).slice(0, 4)),
          total_amount: 720_000,
          description: 'Clay, firing, rent and pay',
        },
      ],
    }
  },
  // As on the first day of each month.
  async afterwards(sql) {
    await sql.query('select internal.make_rolling_forecasts()')
  },
})

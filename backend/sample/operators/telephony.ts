import { halden, sample } from '~/backend/server/samples/sample'

/** The sample company may call, text and have numbers wherever a provider is connected. */
export default sample({
  afterwards: async (sql) => {
    await sql.query(`select set_flag_override('telephony', $1, true)`, [halden])
  },
})

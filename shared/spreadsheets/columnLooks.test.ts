import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { takeColumnLooks } from './columnLooks'

it('gives cells the look of their column, unless their row or they themselves have one', async () => {
  const cell = (look = '') => `<table:table-cell${look} office:value-type="float" office:value="1"/>`
  const ofColumn = (look: string, count = 1) =>
    `<table:table-column table:number-columns-repeated="${count}" table:default-cell-style-name="${look}"/>`
  const content = `<office:automatic-styles></office:automatic-styles><table:table table:name="Hours">${ofColumn('day', 2)}${ofColumn('time')}<table:table-row>${cell()}<table:table-cell/>${cell()}</table:table-row><table:table-row table:default-cell-style-name="sum">${cell()}${cell(' table:style-name="own"')}</table:table-row></table:table>`
  const styles = '<number:time-style style:name="N1"><number:hours/></number:time-style>'
  const file = zipSync({ 'content.xml': strToU8(content), 'styles.xml': strToU8(styles) })
  const written = strFromU8(unzipSync(await takeColumnLooks(file))['content.xml']!)
  expect(written.match(/table:style-name="\w+"/g)?.map((look) => look.slice(18, -1))).toEqual([
    'day',
    'time',
    'sum',
    'own',
  ])
  expect(written).toContain(`<office:automatic-styles>${styles}`)
})

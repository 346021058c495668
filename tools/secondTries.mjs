import { stripVTControlCharacters } from 'node:util'

const firstLine = (text) => stripVTControlCharacters(text).trim().split('\n')[0]
const tell = (name, reasons) => [`  ${name}`, ...reasons.map((reason) => `    ${firstLine(reason)}`)].join('\n')

const roadsIn = (suite) => [...(suite.specs ?? []), ...(suite.suites ?? []).flatMap(roadsIn)]

/** Tests that failed and then passed, each with why, from the report of either test tool. */
export function secondTries({ testResults = [], suites = [] }) {
  const units = testResults.flatMap(({ name, assertionResults }) =>
    assertionResults
      .filter(({ status, failureMessages }) => status === 'passed' && failureMessages.length > 0)
      .map((test) => tell(`${name.replace(`${process.cwd()}/`, '')}: ${test.title}`, test.failureMessages)),
  )
  const roads = suites.flatMap(roadsIn).flatMap(({ file, title, tests }) =>
    tests
      .filter(({ status }) => status === 'flaky')
      .map(({ results }) => {
        const reasons = results.flatMap(({ errors }) => errors.map(({ message }) => message ?? 'No reason given'))
        return tell(`e2e/${file}: ${title}`, reasons)
      }),
  )
  return [...units, ...roads]
}

/** Statements, with quoted texts, bodies of functions and comments in one piece. */
const statements = /(?:(\$\w*\$)[^]*?\1|'(?:[^']|'')*'|--.*|\/\*[^]*?\*\/|[^;])+/g
const comments = /--.*|\/\*[^]*?\*\//g

/** What a statement makes and would make anew. Any other is known by all of its words. */
const replaced = /^(?:create or replace (?:function|procedure|view|trigger) [\w.]+|call \w+\('\w+'(?:, '\w+')?)/

const marksOf = (sql) =>
  Array.from(sql.matchAll(statements), ([statement]) => statement.replace(comments, '').replace(/\s+/g, ' ').trim())
    .filter(Boolean)
    .map((statement) => replaced.exec(statement)?.[0] ?? statement)

/**
 * Whether a database that was made by the former text of a schema file becomes the same as a new one when the present
 * text runs on it: it only adds, or makes anew what has a name.
 */
export function isGrownFrom(former, present) {
  const marks = new Set(marksOf(present))
  return marksOf(former).every((mark) => marks.has(mark))
}

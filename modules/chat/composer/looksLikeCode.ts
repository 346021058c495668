/** A terminal or a failure: one such line is enough. */
const certain = [
  /^[$%]\s/,
  /^>>>\s/,
  /^\s*(Type|Syntax|Reference|Value|Runtime|Key|Attribute|Import|Name|ZeroDivision|Assertion|Index)Error:/,
  /^\s+at\s.*:\d+:\d+\)/,
  /^\s+File ".*", line \d+/,
  /^Traceback \(most recent call last\):/,
  /^\[[^\]]*\]\s+(ERROR|WARN|FATAL|TRACE|DEBUG)\s/,
  /^error\[E\d+\]:/,
  /^(FAILED|PASSED|SKIPPED)/,
]

const likely = [
  /^( {4}|\t)/,
  /[{;]$/,
  /\b(function|class|const|let|var|import|export|def|async|await|return|if|else|for|while|try|catch|throw)\b/,
  /"[^"]*"\s*:\s*["{[\dtf]/,
  /^(npm|yarn|npx|pnpm|pip|git|docker|kubectl|brew|apt|cargo|go)\s/,
  /^\s*\/\//,
  /\w\s*\([^)]*\)\s*[{;]/,
  /^[A-Z_]{2,}=\S/,
  /->|=>|::/,
]

/** Whether a text reads as code or as the output of a program. */
export function looksLikeCode(text: string): boolean {
  const lines = text.split(/\r?\n/).filter((line) => line.trim())
  if (lines.length < 2) return false
  if (lines.some((line) => certain.some((sign) => sign.test(line)))) return true
  const found = lines.filter((line) => likely.some((sign) => sign.test(line.trimEnd())))
  return lines.length > 2 && found.length >= lines.length * 0.4
}

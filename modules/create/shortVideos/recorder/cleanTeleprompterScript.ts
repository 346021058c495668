import { readableScript } from '~/modules/create/shortVideos/posts'

/** "[Director note] Slow down" up to the end of its line, or "[Director note: slow down]" where the bracket holds the note. */
const directorNote = /\[director\s*note\s*(?::?\s*\]\s*[^\n[]*\n?|:?[^\]\n[]*(?:\]|\n|$|(?=\[)))/gi
const direction = /\[(?:action|note|director|tip|cue|coaching|delivery|expression|stage direction|camera):?[^\]]*\]/gi
const cue =
  /\[(?:smile|pause|beat|gesture|energy|lean in|lean forward|slow down|speed up|emphasize|look at camera|eye contact|nod|wave|point|wink|laugh|breathe)\]/gi
/** Whatever language they are in, cues stand on lines of their own. */
const lineOfCue = /^[ \t]*\[[^\]\n]*\][ \t]*$/gm

/** What is said of a script, without what its person is told to do meanwhile. */
export const cleanTeleprompterScript = (script: string): string =>
  readableScript(script)
    .replace(directorNote, '')
    .replace(direction, '')
    .replace(cue, '')
    .replace(lineOfCue, '')
    .replace(/[ \t]+$/gm, '')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { openAccessToken } from './projects/accessToken'

const body = v.object({ token: v.pipe(v.string(), v.minLength(1), v.maxLength(500)) })

/** Tells a page within another site which project its visitor may open, and how. */
export default edgeFunction(async (call) => openAccessToken(call, (await readBody(call.request, body)).token))

/*
 * Begins watching the start as soon as this module is run.
 */
import { watchStart } from './recovery/watchStart'

watchStart()

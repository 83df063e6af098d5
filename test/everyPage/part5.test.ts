/*
 * Calls the shared faulty-server helper with argument 4, its only difference from its siblings.
 */
import { testWithFaultyServer } from './faultyServer'

testWithFaultyServer(4)

/*
 * Registers the shared faulty-server tests with argument 0, and has no cases of its own.
 */
import { testWithFaultyServer } from './faultyServer'

testWithFaultyServer(0)

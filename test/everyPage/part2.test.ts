/*
 * Registers the same faulty-server tests with argument 1, separately from argument 0.
 */
import { testWithFaultyServer } from './faultyServer'

testWithFaultyServer(1)

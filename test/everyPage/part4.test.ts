/*
 * Runs the shared faulty-server tests for argument 3, and adds nothing to them.
 */
import { testWithFaultyServer } from './faultyServer'

testWithFaultyServer(3)

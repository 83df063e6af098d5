/*
 * Covers argument 5 of the shared faulty-server tests, the highest one passed here.
 */
import { testWithFaultyServer } from './faultyServer'

testWithFaultyServer(5)

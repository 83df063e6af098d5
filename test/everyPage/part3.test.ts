/*
 * Hands argument 2 to the shared faulty-server tests, which hold the actual cases.
 */
import { testWithFaultyServer } from './faultyServer'

testWithFaultyServer(2)

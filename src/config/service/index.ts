/** The contract with the training service: every call and every record. The editions and the local service share it. */
export * from './call'
export * from './desktopCalls'
export * from './generationCalls'
export * from './records'
export * from './studentCalls'
export * from './teacherCalls'

/** All calls and data types of the training service. The editions and the local service use the same definitions. */
export * from './call'
export * from './desktopCalls'
export * from './generationCalls'
export * from './records'
export * from './studentCalls'
export * from './teacherCalls'

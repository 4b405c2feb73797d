export * from '../../accounts/career/levels'

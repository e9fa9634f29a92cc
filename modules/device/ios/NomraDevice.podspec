Pod::Spec.new do |s|
  s.name           = 'NomraDevice'
  s.version        = '1.0.0'
  s.summary        = "What Nomra needs of the phone and no package gives"
  s.description    = "The clock of the record, fonts to download and codes in pictures"
  s.author         = 'Nomra'
  s.homepage       = 'https://docs.expo.dev/modules/'
  s.platforms      = { :ios => '16.4' }
  s.swift_version  = '5.9'
  s.source         = { git: '' }
  s.static_framework = true

  s.dependency 'ExpoModulesCore'

  s.source_files = "**/*.swift"
  s.pod_target_xcconfig = {
    'DEFINES_MODULE' => 'YES'
  }
end

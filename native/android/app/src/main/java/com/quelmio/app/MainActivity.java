package com.quelmio.app;

import android.content.Intent;
import android.os.Bundle;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // When Android restarts a closed app, it passes the old link again.
        // Remove the link, because the app has already opened it.
        boolean fromRecents = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (savedInstanceState != null || fromRecents) getIntent().setData(null);
        super.onCreate(savedInstanceState);
        // Draws pages under the status bar on older Android versions, too.
        EdgeToEdge.enable(this);
    }
}
